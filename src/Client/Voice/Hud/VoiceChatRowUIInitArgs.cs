using Protocol.Rooms;
using VelMora.Voice;

namespace Client;

/// <summary>Content and callbacks of a row in the voice panel.</summary>
/// <param name="participant">The player in the voice channel; null if they aren't there.</param>
public sealed record VoiceChatRowUIInitArgs(IPlayer inPlayer, bool isMe, bool canTalk, IVoiceChannelParticipant? participant)
{
    public delegate Sprite ToggleIconChooser(bool isMe, bool isMuted);

    /// <summary>Called with the new state when the toggle in the local player's row has changed. Has to mute or unmute the microphone.</summary>
    public required Action<bool> onMicToggleChanged { get; init; }

    /// <summary>Called after <see cref="onMicToggleChanged"/> if the local player has tapped the toggle. Has to save whether the microphone is muted.</summary>
    public required Action onMicTap { get; init; }

    /// <summary>Called with the id of another player and whether the local player has muted them.</summary>
    public required Action<string, bool> onSpeakerToggleChanged { get; init; }

    /// <summary>Returns the icon of the toggle.</summary>
    public required ToggleIconChooser getToggleSpriteFunc { get; init; }
    public required Action<IPlayer> onAvatarTap { get; init; }
}
