namespace Client;

/// <summary>Makes one slot of a skeleton fully visible.</summary>
public sealed class SpineSlotScript : Component
{
    [Field] string m_slotName = "";

    protected override void OnFirstFrame()
    {
        if (Node.Get<Skeleton>()?.Slots.FirstOrDefault(slot => slot.Name == m_slotName) is { } slot) slot.Tint = slot.Tint with { A = 1 };
    }
}
