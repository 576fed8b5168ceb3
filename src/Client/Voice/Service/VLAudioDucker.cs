namespace VelMora.Voice;

/// <summary>Lowers the game's own sounds as long as a player is in a voice channel.</summary>
public sealed class VLAudioDucker : IDisposable
{
    const string audioMixGroup = "MixerVolume";
    const float kInCall = -20, kAlone = 0, kSpeaksFrom = 0.4f;

    readonly string playerId;
    readonly SoundSource[] _excludeSources;

    /// <param name="excludeSources">They stay as loud as they are.</param>
    public VLAudioDucker(string currentPlayerId, params SoundSource[] excludeSources)
    {
        (playerId, _excludeSources) = (currentPlayerId, excludeSources);
        IncreaseGameVolume();
        Scenes.Loaded += OnSceneLoaded;
        VoiceChatSDKManager.GetInstance().OnAudioChannelUserJoined += OnUserJoined;
        VoiceChatSDKManager.GetInstance().OnAudioChannelUserLeft += OnUserLeft;
    }

    /// <summary>Those that exist now; each scene brings new ones.</summary>
    public void AddMixerToAllAudioSources()
    {
        foreach (var source in Scenes.FindAll<SoundSource>(inactive: true).Except(_excludeSources)) source.Mixer = audioMixGroup;
    }

    public static void ReduceGameVolume() => SetMixerVolume(kInCall);
    public static void IncreaseGameVolume() => SetMixerVolume(kAlone);

    /// <summary>For a channel in which people are mostly silent: the game grows quiet only while somebody speaks.</summary>
    public static void AdjustMixerVolume(float audioEnergy) => SetMixerVolume(audioEnergy < kSpeaksFrom ? kAlone : kInCall);

    public void Dispose()
    {
        Scenes.Loaded -= OnSceneLoaded;
        VoiceChatSDKManager.GetInstance().OnAudioChannelUserJoined -= OnUserJoined;
        VoiceChatSDKManager.GetInstance().OnAudioChannelUserLeft -= OnUserLeft;
        foreach (var source in Scenes.FindAll<SoundSource>(inactive: true)) source.Mixer = null;
    }

    /// <param name="volume">In decibels.</param>
    static void SetMixerVolume(float volume) => SoundSource.SetGroup(audioMixGroup, MathF.Pow(10, volume / 20));

    void OnSceneLoaded(string scene) => AddMixerToAllAudioSources();

    void OnUserJoined(string channelId, IVoiceChannelParticipant participant)
    {
        if (participant.GetPlayerId() == playerId) ReduceGameVolume();
    }

    void OnUserLeft(string channelId, string participantId)
    {
        if (participantId == playerId) IncreaseGameVolume();
    }
}
