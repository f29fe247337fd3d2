// Precedes the gateway client in the combo URL by which the layer loads it.
import "../../loader/bootstrap/built-ins";
