namespace VelMora.Voice;

/// <summary>Lowers the game's own sounds while the player is in a voice channel.</summary>
public sealed class VLAudioDucker : IDisposable
{
    const string audioMixGroup = "MixerVolume";
    const float kMinSpeechEnergy = 0.4f;

    /// <summary>Lowered and full volume of the game's sounds, in decibels.</summary>
    const float kCallVolume = -20, kFullVolume = 0;

    readonly string playerId;
    readonly SoundSource[] _excludeSources;

    /// <param name="excludeSources">Sounds that keep their volume.</param>
    public VLAudioDucker(string currentPlayerId, params SoundSource[] excludeSources)
    {
        playerId = currentPlayerId;
        _excludeSources = excludeSources;
        IncreaseGameVolume();
        Scenes.Loaded += OnSceneLoaded;
        VoiceChatSDKManager.GetInstance().OnAudioChannelUserJoined += OnUserJoined;
        VoiceChatSDKManager.GetInstance().OnAudioChannelUserLeft += OnUserLeft;
    }

    /// <summary>Adds all current sounds, except the excluded ones, to the group that is lowered. Called whenever a scene has been loaded.</summary>
    public void AddMixerToAllAudioSources()
    {
        foreach (var source in Scenes.FindAll<SoundSource>(includeInactive: true).Except(_excludeSources)) source.Mixer = audioMixGroup;
    }

    public static void ReduceGameVolume() => SetMixerVolume(kCallVolume);
    public static void IncreaseGameVolume() => SetMixerVolume(kFullVolume);

    /// <summary>Lowers the game's sounds if speech of this energy is loud enough, otherwise restores their full volume.</summary>
    public static void AdjustMixerVolume(float audioEnergy) => SetMixerVolume(audioEnergy < kMinSpeechEnergy ? kFullVolume : kCallVolume);

    public void Dispose()
    {
        Scenes.Loaded -= OnSceneLoaded;
        VoiceChatSDKManager.GetInstance().OnAudioChannelUserJoined -= OnUserJoined;
        VoiceChatSDKManager.GetInstance().OnAudioChannelUserLeft -= OnUserLeft;
        foreach (var source in Scenes.FindAll<SoundSource>(includeInactive: true)) source.Mixer = null;
    }

    static void SetMixerVolume(float decibels) => SoundSource.SetGroup(audioMixGroup, volume: MathF.Pow(10, decibels / 20));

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
