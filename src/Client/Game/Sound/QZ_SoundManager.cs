using Client;

namespace QZ_MiniTasks;

/// <summary>Plays clicks, jingles and music at the volumes that the player has chosen, and lowers them during a voice call.</summary>
public sealed class QZ_SoundManager : Component
{
    const float kDefaultMaxSFXVol = 0.3f, kDefaultMaxBgVol = 0.2f;
    const float kMaxSFXVolInVoiceChat = 0, kMaxBgVolInVoiceChat = 0.01f;
    const float kDefaultSFXVolume = 1, kDefaultBgVolume = 0.4f;
    /// <summary>Factor for the volume of music outside shooter matches, so that it is about as loud as the music in them.</summary>
    const float kMusicFactor = 4;
    /// <summary>Group for music whose sources apply the player's volume themselves.</summary>
    public const string kMusicGroup = "tunes";
    /// <summary>Name of the sound group for themes that a scene plays itself. The group follows the player's volume for music.</summary>
    public const string kThemeGroup = "themes";
    /// <summary>Groups for the effects of buttons and of places in a map. They apply the player's volume to their sounds.</summary>
    const string kButtonGroup = "interface", kPlaceGroup = "places";
    /// <summary>Group for the effects that this class plays. Their sources apply the player's volume themselves.</summary>
    const string kClipGroup = "clips";
    /// <summary>Seconds after a sound in which <see cref="PlayUnlessHeard"/> doesn't play another one.</summary>
    const double kMinSilence = 0.6;
    /// <summary>Seconds in which the music fades out for a tune, and in again.</summary>
    const float kMusicFadeTime = 0.4f;
    internal const string kSFXVolumneKey = "sfx_vol", kBgMusicVolumneKey = "bg_msc_vol";

    static QZ_SoundManager? mInstance;

    SoundSource mAudioScource_1 = null!, mAudioScource_2 = null!, mBgMusicAudioSource = null!, mPlayerAudioSource = null!, mSaboatageAudioSource = null!;

    /// <summary>Volumes of effects and music at the player's highest setting. They are lower during a voice call.</summary>
    float kMaxSFXVolumeAllowed = kDefaultMaxSFXVol, kMaxBgVolumeAllowed = kDefaultMaxBgVol;

    /// <summary>Share of its usual volume at which the music plays. Falls to 0 during a tune.</summary>
    float mMusicShare = 1;

    /// <summary>The last tune. The music is silent while it plays.</summary>
    Sound? mTune;

    public static QZ_SoundManager Instance
    {
        get
        {
            if (mInstance.IsAlive()) return mInstance;
            mInstance = new Node("QZSoundManagerGO") { Lasts = true }.Add<QZ_SoundManager>();
            // Must come after mInstance is set, since this call makes the sounds of a map read the maximum volume from Instance.
            mInstance.ApplyStoredVolumes();
            return mInstance;
        }
    }

    public static float MaxBgVolumeAllowed => Instance.kMaxBgVolumeAllowed;
    /// <summary>The player's volume for effects, from 0 to 1.</summary>
    public static float SFXVolumeLevel => LocalStorage.Instance.GetFloat(kSFXVolumneKey, kDefaultSFXVolume);
    public static float BgMusicVolumeLevel => LocalStorage.Instance.GetFloat(kBgMusicVolumneKey, kDefaultBgVolume);

    protected override void OnCreated()
    {
        mAudioScource_1 = Node.Add<SoundSource>();
        mAudioScource_2 = Node.Add<SoundSource>();
        mBgMusicAudioSource = Node.Add<SoundSource>();
        mPlayerAudioSource = new Node("PlayerMovementClips", Node).Add<SoundSource>();
        mSaboatageAudioSource = new Node("SabotageClips", Node).Add<SoundSource>();
        // Matches change the volumes of the groups "music" and "effects". These sources apply the player's volume, so they belong to other groups.
        foreach (var source in Node.GetAllBelow<SoundSource>()) source.Group = kClipGroup;
        mBgMusicAudioSource.Group = kMusicGroup;
        QZ_GameEventHandler.Instance().OnVoiceChatJoined += OnVoiceChatJoined;
        QZ_GameEventHandler.Instance().OnVoiceChatLeft += OnVoiceChatLeft;
    }

    protected override void OnFrame()
    {
        // While the effects are muted, a tune can't be heard, so the music doesn't fade out for it.
        bool isTune = mTune != null && mAudioScource_1 is { IsPlaying: true, Volume: > 0 } && mAudioScource_1.Clip == mTune;
        float step = Clock.Delta / kMusicFadeTime;
        float share = Math.Clamp(isTune ? mMusicShare - step : mMusicShare + step, 0, 1);
        if (share == mMusicShare) return;
        mMusicShare = share;
        SetMusicGroups();
    }

    protected override void OnDestroyed()
    {
        QZ_GameEventHandler.Instance().OnVoiceChatJoined -= OnVoiceChatJoined;
        QZ_GameEventHandler.Instance().OnVoiceChatLeft -= OnVoiceChatLeft;
    }

    public static void SetInitialSoundSettings() => Instance.ApplyStoredVolumes();

    void ApplyStoredVolumes()
    {
        SetSFXVolumeLevel(SFXVolumeLevel);
        SetBgMusicVolumeLevel(BgMusicVolumeLevel);
    }

    public void SetSFXVolumeLevel(float volume)
    {
        Store(kSFXVolumneKey, volume);
        // The preferences file must contain the volume as well, although the game itself reads only the local storage.
        Prefs.Set(kSFXVolumneKey, volume);
        foreach (var source in (SoundSource[])[mAudioScource_1, mAudioScource_2, mPlayerAudioSource, mSaboatageAudioSource])
            source.Volume = kMaxSFXVolumeAllowed * volume;
        SoundSource.SetGroup(kButtonGroup, kMaxSFXVolumeAllowed * volume);
        // Sounds at places in a map have low volumes of their own, so the maximum isn't applied to them.
        SoundSource.SetGroup(kPlaceGroup, volume);
    }

    public void SetBgMusicVolumeLevel(float volume)
    {
        Store(kBgMusicVolumneKey, volume);
        mBgMusicAudioSource.Volume = kMaxBgVolumeAllowed * volume;
        SetMusicGroups();
        QZ_MapRoomSoundManager.Instance?.SetAudioCurveForRoomSounds();
    }

    public SoundSource GetAudioSorce() => mBgMusicAudioSource;

    public void PlayBgMusic(Sound? clip) => PlayUnlessPlaying(mBgMusicAudioSource, clip, loop: true);

    public void PlayBgClip() => PlayBgMusic(Find(AudioClipHandler.QuorrelBgClip));

    public void PlayAudioClip(Sound? clip, bool shouldUseSecondAudioSource = false, bool shouldLoop = false) =>
        Play(Effects(shouldUseSecondAudioSource), clip, shouldLoop);

    public void PlayAudioClip(string? audiClipName)
    {
        if (!string.IsNullOrEmpty(audiClipName)) PlayAudioClip(Find(audiClipName));
    }

    /// <summary>Plays a tune. All music fades out for it, and in again when it ends.</summary>
    public void PlayTune(string audiClipName)
    {
        PlayAudioClip(audiClipName);
        mTune = mAudioScource_1.Clip;
    }

    /// <summary>Plays a short sound without stopping the current one, such as a tune.</summary>
    public void PlayBeside(string audiClipName) => mAudioScource_1.PlayOver(Find(audiClipName));

    /// <summary>Plays a sound, unless there has just been another one, such as the click that has opened a popup.</summary>
    public void PlayUnlessHeard(string audiClipName)
    {
        double last = Math.Max(Button.LastSoundTime, Math.Max(mAudioScource_1.LastStartTime, mAudioScource_2.LastStartTime));
        if (Clock.AppNow - last > kMinSilence) PlayBeside(audiClipName);
    }

    public void PlayButtonClickClip() => PlayAudioClip(AudioClipHandler.ClickDefault);

    public void CheckIsAlreadyPlayingAndPlayAudioClip(Sound? clip, bool shouldUseSecondAudioSource = false) =>
        PlayUnlessPlaying(Effects(shouldUseSecondAudioSource), clip, loop: false);

    public void PlayPlayerRelatedAudio(Sound? clip, bool shouldLoop) => Play(mPlayerAudioSource, clip, shouldLoop);
    public void PlaySabotageRelatedAudio(Sound? clip, bool shouldLoop) => Play(mSaboatageAudioSource, clip, shouldLoop);

    public void StopAudioClip(QZ_AudioSourceFor source)
    {
        switch (source)
        {
            case QZ_AudioSourceFor.eAudioSource_1: mAudioScource_1.Stop(); break;
            case QZ_AudioSourceFor.eAudioSource_2: mAudioScource_2.Stop(); break;
            case QZ_AudioSourceFor.ePlayerMovementSource: mPlayerAudioSource.Stop(); break;
            case QZ_AudioSourceFor.eBgMusicSource: mBgMusicAudioSource.Stop(); break;
            case QZ_AudioSourceFor.eSabotage: mSaboatageAudioSource.Stop(); break;
        }
    }

    public void StopAudioClip(bool isSecondAudioSource, bool shouldStopBgMusic)
    {
        Effects(isSecondAudioSource).Stop();
        if (shouldStopBgMusic) mBgMusicAudioSource.Stop();
    }

    /// <summary>Stops a clip, if it is still the one that is playing.</summary>
    public void StopAudioClip(Sound clip)
    {
        foreach (var source in (SoundSource[])[mAudioScource_1, mAudioScource_2])
            if (source.Clip == clip) source.Stop();
    }

    /// <summary>Stops the effects, except footsteps and the alarm of a sabotage.</summary>
    public void StopAllSFXAudio()
    {
        mAudioScource_1.Stop();
        mAudioScource_2.Stop();
    }

    /// <summary>Stops the effects and the music, but not the footsteps.</summary>
    public void StopAllAudio()
    {
        StopAllSFXAudio();
        mBgMusicAudioSource.Stop();
        mSaboatageAudioSource.Stop();
    }

    // Voices must be louder than the game. A negative volume in the settings means that the default applies.
    void OnVoiceChatJoined()
    {
        var settings = GameSettingsManager.ConfigDetails;
        float effects = settings.MaxSFXVolInCall >= 0 ? settings.MaxSFXVolInCall : kMaxSFXVolInVoiceChat;
        float music = settings.MaxBGVolInCall >= 0 ? settings.MaxBGVolInCall : kMaxBgVolInVoiceChat;
        SetCeilings(effects, music);
    }

    void OnVoiceChatLeft() => SetCeilings(kDefaultMaxSFXVol, kDefaultMaxBgVol);

    void SetCeilings(float effects, float music)
    {
        kMaxSFXVolumeAllowed = effects;
        kMaxBgVolumeAllowed = music;
        SetInitialSoundSettings();
    }

    void SetMusicGroups()
    {
        SoundSource.SetGroup(kMusicGroup, kMusicFactor * mMusicShare);
        SoundSource.SetGroup(kThemeGroup, kMusicFactor * mMusicShare * mBgMusicAudioSource.Volume);
    }

    SoundSource Effects(bool second) => second ? mAudioScource_2 : mAudioScource_1;

    static Sound? Find(string name) => AudioClipHandler.Instance().GetAudioClipWithName(name);

    static void PlayUnlessPlaying(SoundSource source, Sound? clip, bool loop)
    {
        if (!source.IsPlaying || source.Clip != clip) Play(source, clip, loop);
    }

    static void Play(SoundSource source, Sound? clip, bool loop)
    {
        source.Clip = clip;
        source.Loop = loop;
        source.Play();
    }

    // Saved only if it has changed, since the whole storage is one file.
    static void Store(string key, float volume)
    {
        if (!LocalStorage.Instance.HasKey(key) || LocalStorage.Instance.GetFloat(key) != volume) LocalStorage.Instance.SetFloat(key, volume);
    }
}
