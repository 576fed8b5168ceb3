using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>Index of a component in each of the four <see cref="CallList"/>s of the <see cref="Stage"/>.</summary>
[InlineArray(4)]
struct CallSlots
{
    int mFirst;
}
