using Client;

namespace QZ_MiniTasks;

/// <summary>Plays the game's clicks, stingers and music at the player's volumes, and gives way to voices in a call.</summary>
public sealed class QZ_SoundManager : Component
{
    const float kDefaultMaxSFXVol = 0.3f, kDefaultMaxBgVol = 0.2f;
    const float kMaxSFXVolInVoiceChat = 0, kMaxBgVolInVoiceChat = 0.01f;
    const float kDefaultSFXVolume = 1, kDefaultBgVolume = 0.4f;
    /// <summary>By how much the mix lifts the music, so that menus are about as loud as a fight.</summary>
    const float kMusicLift = 4;
    /// <summary>Music and rooms whose sources have the player's volume themselves, and themes of a scene, which have it from their group.</summary>
    public const string kMusicGroup = "tunes", kThemeGroup = "themes";
    /// <summary>What buttons play themselves and what sounds at its place in a map has its volume from its group; other clips have it already.</summary>
    const string kButtonGroup = "interface", kPlaceGroup = "places", kClipGroup = "clips";
    /// <summary>For so many seconds after a sound what it opens needs none of its own.</summary>
    const double kSameMoment = 0.6;
    /// <summary>Seconds in which the music goes for a tune, and comes back.</summary>
    const float kMakesWay = 0.4f;
    internal const string kSFXVolumneKey = "sfx_vol", kBgMusicVolumneKey = "bg_msc_vol";

    static QZ_SoundManager? mInstance;

    SoundSource mAudioScource_1 = null!, mAudioScource_2 = null!, mBgMusicAudioSource = null!, mPlayerAudioSource = null!, mSaboatageAudioSource = null!;
    float kMaxSFXVolumeAllowed = kDefaultMaxSFXVol, kMaxBgVolumeAllowed = kDefaultMaxBgVol, mMusicShare = 1;
    Sound? mTune;

    public static QZ_SoundManager Instance
    {
        get
        {
            if (mInstance.IsAlive()) return mInstance;
            mInstance = new Node("QZSoundManagerGO") { Lasts = true }.Add<QZ_SoundManager>();
            SetInitialSoundSettings();
            return mInstance;
        }
    }

    public static float MaxBgVolumeAllowed => Instance.kMaxBgVolumeAllowed;
    /// <summary>What the player has chosen, 0 to 1.</summary>
    public static float SFXVolumeLevel => LocalStorage.Instance.GetFloat(kSFXVolumneKey, kDefaultSFXVolume);
    public static float BgMusicVolumeLevel => LocalStorage.Instance.GetFloat(kBgMusicVolumneKey, kDefaultBgVolume);

    protected override void OnCreated()
    {
        mAudioScource_1 = Node.Add<SoundSource>();
        mAudioScource_2 = Node.Add<SoundSource>();
        mBgMusicAudioSource = Node.Add<SoundSource>();
        mPlayerAudioSource = new Node("PlayerMovementClips", Node).Add<SoundSource>();
        mSaboatageAudioSource = new Node("SabotageClips", Node).Add<SoundSource>();
        // a match turns the groups "music" and "effects" up and down; these have the player's volumes already
        foreach (var source in Node.GetAllBelow<SoundSource>()) source.Group = kClipGroup;
        mBgMusicAudioSource.Group = kMusicGroup;
        QZ_GameEventHandler.Instance().OnVoiceChatJoined += OnVoiceChatJoined;
        QZ_GameEventHandler.Instance().OnVoiceChatLeft += OnVoiceChatLeft;
    }

    protected override void OnFrame()
    {
        // who has silenced the effects keeps his music
        bool isTune = mTune != null && mAudioScource_1 is { IsPlaying: true, Volume: > 0 } && mAudioScource_1.Clip == mTune;
        float share = Math.Clamp(mMusicShare + (isTune ? -1 : 1) * Clock.Delta / kMakesWay, 0, 1);
        if (share == mMusicShare) return;
        mMusicShare = share;
        SetMusicGroups();
    }

    protected override void OnDestroyed()
    {
        QZ_GameEventHandler.Instance().OnVoiceChatJoined -= OnVoiceChatJoined;
        QZ_GameEventHandler.Instance().OnVoiceChatLeft -= OnVoiceChatLeft;
    }

    public static void SetInitialSoundSettings()
    {
        Instance.SetSFXVolumeLevel(SFXVolumeLevel);
        Instance.SetBgMusicVolumeLevel(BgMusicVolumeLevel);
    }

    public void SetSFXVolumeLevel(float volume)
    {
        Store(kSFXVolumneKey, volume);
        Prefs.Set(kSFXVolumneKey, volume);
        foreach (var source in (SoundSource[])[mAudioScource_1, mAudioScource_2, mPlayerAudioSource, mSaboatageAudioSource])
            source.Volume = kMaxSFXVolumeAllowed * volume;
        SoundSource.SetGroup(kButtonGroup, kMaxSFXVolumeAllowed * volume);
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

    public void PlayBgMusic(Sound? clip) => PlayUnlessOn(mBgMusicAudioSource, clip, true);

    public void PlayBgClip() => PlayBgMusic(Find(AudioClipHandler.QuorrelBgClip));

    public void PlayAudioClip(Sound? clip, bool shouldUseSecondAudioSource = false, bool shouldLoop = false) =>
        Play(Effects(shouldUseSecondAudioSource), clip, shouldLoop);

    public void PlayAudioClip(string? audiClipName)
    {
        if (!string.IsNullOrEmpty(audiClipName)) PlayAudioClip(Find(audiClipName));
    }

    /// <summary>A tune of its own, with an end: all music makes way for it and comes back.</summary>
    public void PlayTune(string audiClipName)
    {
        PlayAudioClip(audiClipName);
        mTune = mAudioScource_1.Clip;
    }

    /// <summary>Cuts off nothing: for the small sounds that come while a tune tells what has happened.</summary>
    public void PlayBeside(string audiClipName) => mAudioScource_1.PlayOver(Find(audiClipName));

    /// <summary>For what comes unasked or after a wait: a press that has just been heard is enough.</summary>
    public void PlayUnlessHeard(string audiClipName)
    {
        double last = Math.Max(Button.Heard, Math.Max(mAudioScource_1.Began, mAudioScource_2.Began));
        if (Clock.AppNow - last > kSameMoment) PlayBeside(audiClipName);
    }

    public void PlayButtonClickClip() => PlayAudioClip(AudioClipHandler.ClickDefault);

    public void CheckIsAlreadyPlayingAndPlayAudioClip(Sound? clip, bool shouldUseSecondAudioSource = false) =>
        PlayUnlessOn(Effects(shouldUseSecondAudioSource), clip, false);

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

    /// <summary>Ends this clip, unless something else is heard in its place by now.</summary>
    public void StopAudioClip(Sound clip)
    {
        foreach (var source in (SoundSource[])[mAudioScource_1, mAudioScource_2])
            if (source.Clip == clip) source.Stop();
    }

    public void StopAllSFXAudio()
    {
        mAudioScource_1.Stop();
        mAudioScource_2.Stop();
    }

    public void StopAllAudio()
    {
        StopAllSFXAudio();
        mBgMusicAudioSource.Stop();
        mSaboatageAudioSource.Stop();
    }

    // The game must not talk over the voices.
    void OnVoiceChatJoined()
    {
        var settings = GameSettingsManager.ConfigDetails;
        SetCeilings(settings.MaxSFXVolInCall >= 0 ? settings.MaxSFXVolInCall : kMaxSFXVolInVoiceChat,
            settings.MaxBGVolInCall >= 0 ? settings.MaxBGVolInCall : kMaxBgVolInVoiceChat);
    }

    void OnVoiceChatLeft() => SetCeilings(kDefaultMaxSFXVol, kDefaultMaxBgVol);

    void SetCeilings(float effects, float music)
    {
        (kMaxSFXVolumeAllowed, kMaxBgVolumeAllowed) = (effects, music);
        SetInitialSoundSettings();
    }

    void SetMusicGroups()
    {
        SoundSource.SetGroup(kMusicGroup, kMusicLift * mMusicShare);
        SoundSource.SetGroup(kThemeGroup, kMusicLift * mMusicShare * mBgMusicAudioSource.Volume);
    }

    SoundSource Effects(bool second) => second ? mAudioScource_2 : mAudioScource_1;

    static Sound? Find(string name) => AudioClipHandler.Instance().GetAudioClipWithName(name);

    static void PlayUnlessOn(SoundSource source, Sound? clip, bool loop)
    {
        if (!source.IsPlaying || source.Clip != clip) Play(source, clip, loop);
    }

    static void Play(SoundSource source, Sound? clip, bool loop)
    {
        (source.Clip, source.Loop) = (clip, loop);
        source.Play();
    }

    // Only a change is written: the store is one file.
    static void Store(string key, float volume)
    {
        if (!LocalStorage.Instance.HasKey(key) || LocalStorage.Instance.GetFloat(key) != volume) LocalStorage.Instance.SetFloat(key, volume);
    }
}
