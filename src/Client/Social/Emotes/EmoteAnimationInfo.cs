using Protocol.Rooms;

namespace Client;

/// <summary>The clip that shows an emote for a role.</summary>
public record struct EmoteAnimationInfo(EmoteStoreDetail? EmoteDetail, PlayerRole Role, bool IsAlive)
{
    public readonly string GetAnimationName() => EmoteDetail?.Data.GetAnimationName(Role, IsAlive) ?? "pumble_happy";

    /// <summary>In the colour of who shows it.</summary>
    public readonly void PlayOn(Skeleton bubble, Color color)
    {
        foreach (var slot in bubble.Slots)
            if (slot.Name.Contains("color", StringComparison.Ordinal)) slot.Tint = color;
        bubble.Play(0, GetAnimationName(), true);
    }
}
