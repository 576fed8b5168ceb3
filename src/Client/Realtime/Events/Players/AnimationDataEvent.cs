using Protocol.Rooms;

namespace Client;

/// <summary>An emote or a similar animation that another player relays.</summary>
public sealed class AnimationDataEvent : CoreEvent
{
    public AnimationData? AnimationData;
}
