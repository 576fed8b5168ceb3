using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>Index of a component in each <see cref="CallList"/>.</summary>
[InlineArray(4)]
struct CallSlots
{
    int mFirst;
}
