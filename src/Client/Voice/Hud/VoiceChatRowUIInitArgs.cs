using Protocol.Rooms;
using VelMora.Voice;

namespace Client;

/// <summary>Content and callbacks of a row in the voice panel.</summary>
/// <param name="participant">The player in the voice channel; null if they aren't there.</param>
public sealed record VoiceChatRowUIInitArgs(IPlayer inPlayer, bool isMe, bool canTalk, IVoiceChannelParticipant? participant)
{
    /// <summary>Called with the player, the new state and false. After a tap it is called again, with true.</summary>
    public required Action<string, bool, bool> onMicToggleChanged { get; init; }
    public required Action<string, bool> onSpeakerToggleChanged { get; init; }

    /// <summary>Icon of the toggle, for the local player or another one, muted or not.</summary>
    public required Func<bool, bool, Sprite> getToggleSpriteFunc { get; init; }
    public required Action<IPlayer> onAvatarTap { get; init; }
}
