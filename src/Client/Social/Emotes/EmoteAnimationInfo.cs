using Protocol.Rooms;

namespace Client;

/// <summary>The clip that shows an emote for a role.</summary>
public record struct EmoteAnimationInfo(EmoteData? EmoteDetail, PlayerRole Role, bool IsAlive)
{
    public readonly string GetAnimationName() => EmoteDetail?.GetAnimationName(Role, IsAlive) ?? "pumble_happy";
}
