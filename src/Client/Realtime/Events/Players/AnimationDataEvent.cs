using Protocol.Rooms;

namespace Client;

/// <summary>A player shows an emote or another animation, such as hiding. Also raised for the local player.</summary>
public sealed class AnimationDataEvent : CoreEvent
{
    public AnimationData? AnimationData;
}
