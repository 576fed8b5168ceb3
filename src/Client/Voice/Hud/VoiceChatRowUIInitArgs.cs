using Protocol.Rooms;
using VelMora.Voice;

namespace Client;

/// <summary>Who stands in a row of the wireless, and who hears what is done there.</summary>
/// <param name="participant">Null while he is not in the voice channel.</param>
public sealed record VoiceChatRowUIInitArgs(IPlayer inPlayer, bool isMe, bool canTalk, IVoiceChannelParticipant? participant)
{
    /// <summary>Player, he is muted now, and whether it was a tap, which is told after the change that it made.</summary>
    public required Action<string, bool, bool> onMicToggleChanged { get; init; }
    public required Action<string, bool> onSpeakerToggleChanged { get; init; }

    /// <summary>Icon of my own switch or of somebody else's, muted or open.</summary>
    public required Func<bool, bool, Sprite> getToggleSpriteFunc { get; init; }
    public required Action<IPlayer> onAvatarTap { get; init; }
}
