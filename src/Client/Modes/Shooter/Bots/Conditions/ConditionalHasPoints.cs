using Client;

namespace Quorrels.AI;

/// <summary>Is there a place left on the list?</summary>
public sealed class ConditionalHasPoints : Conditional
{
    public SharedVector2List vector2List = new();

    protected override bool Holds => vector2List.Value.Count > 0;
}
