using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>Where a component stands in each <see cref="CallList"/>.</summary>
[InlineArray(4)]
struct CallSlots
{
    int mFirst;
}
