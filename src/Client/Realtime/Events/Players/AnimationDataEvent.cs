using Protocol.Rooms;

namespace Client;

/// <summary>Another player shows an emote or a similar animation.</summary>
public sealed class AnimationDataEvent : CoreEvent
{
    public AnimationData? AnimationData;
}
