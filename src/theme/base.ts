import 'vant/es/style/base.css'
import './theme.css'
