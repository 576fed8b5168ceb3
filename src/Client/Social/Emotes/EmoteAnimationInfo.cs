using Protocol.Rooms;

namespace Client;

/// <summary>An emote, with the player's role and state, on which its animation depends.</summary>
public record struct EmoteAnimationInfo(EmoteStoreDetail? EmoteDetail, PlayerRole Role, bool IsAlive)
{
    public readonly string GetAnimationName() => EmoteDetail?.Data.GetAnimationName(Role, IsAlive) ?? "pumble_happy";

    /// <summary>Plays the emote, tinted in the player's colour.</summary>
    public readonly void PlayOn(Skeleton bubble, Color color)
    {
        foreach (var slot in bubble.Slots)
            if (slot.Name.Contains("color", StringComparison.Ordinal)) slot.Tint = color;
        bubble.Play(track: 0, GetAnimationName(), loop: true);
    }
}
