// The usual shadow pass of a solid mesh. Include it after the shader's own passes.
#pass ShadowCaster
#vertex
void main() { gl_Position = _ViewProjection * (vertexToWorld() * vec4(aPosition, 1.0)); }

#fragment
void main() { }
