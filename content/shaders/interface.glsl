// Images and text of the interface.
#shader "Kelvo/Interface"
#include "interface.glsl"

#fragment
void main()
{
    fragColor = interfaceColor();
}
