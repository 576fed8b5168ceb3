using QZ_MiniTasks;

namespace Client;

/// <summary>Plays the sounds of a map's rooms as the player's figure hears them. Each child node with a sound source is a room.</summary>
public sealed class QZ_MapRoomSoundManager : Component
{
    static QZ_MapRoomSoundManager? sInstance;

    [Field] Listener? mMainCameraAudioListener;
    [Field] internal Sound? mBaseAmbienceClip;

    /// <summary>Volume by distance of each room's sound, before the volume setting is applied.</summary>
    readonly Dictionary<SoundSource, Curve> mSoundCurves = [];
    Listener? mPlayerAudioListener;
    bool isSoundInit;

    public static QZ_MapRoomSoundManager? Instance => sInstance.IsAlive() ? sInstance : null;

    protected override void OnCreated()
    {
        sInstance = this;
        mMainCameraAudioListener ??= Camera.Main?.Node.Get<Listener>();
    }

    protected override void OnDisabled() => ListenAtPlayer(false);

    protected override void OnDestroyed()
    {
        if (sInstance == this) sInstance = null;
    }

    public void InitializeRoomSounds()
    {
        if (isSoundInit) return;
        isSoundInit = true;
        foreach (var room in Node.Children)
            if (room.Get<SoundSource>() is { Reach: { } reach } source) mSoundCurves[source] = reach;
        SetAudioCurveForRoomSounds();
    }

    public void SetAudioCurveForRoomSounds()
    {
        // The rooms can't be heard in the lobby.
        if (GameManager.GetInstance().PlayerCanvasMode == PlayerCanvasMode.eLobby) return;
        float factor = QZ_SoundManager.MaxBgVolumeAllowed * QZ_SoundManager.BgMusicVolumeLevel;
        foreach (var (source, curve) in mSoundCurves)
        {
            if (!source.IsAlive()) continue;
            var scaled = curve.Keys.Select(key => key with { Y = key.Y * factor });
            source.Reach = new Curve([.. scaled]);
        }
    }

    public void EnableRoomSounds()
    {
        InitializeRoomSounds();
        var game = GameManager.GetInstance();
        Node? me = game.GetMyClassicFigure()?.Node ?? game.GetMyPlayerController()?.Node;
        if (me is null) return;
        // The figure has no listener before the first call, which also starts the ambience.
        if (me.Get<Listener>() == null) QZ_SoundManager.Instance.PlayBgMusic(mBaseAmbienceClip);
        mPlayerAudioListener = me.Get<Listener>() ?? me.Add<Listener>();
        EnableOrStopAudioListener(enablePlayerListener: true);
    }

    public void StopPlayingRoomSounds() => EnableOrStopAudioListener(enablePlayerListener: false);

    public void EnableOrStopAudioListener(bool enablePlayerListener)
    {
        ListenAtPlayer(enablePlayerListener);
        Node.Active = enablePlayerListener;
    }

    /// <summary>Lets the player hear the map from where their figure is, or else from where the camera is.</summary>
    void ListenAtPlayer(bool isAtPlayer)
    {
        if (mPlayerAudioListener.IsAlive()) mPlayerAudioListener.Enabled = isAtPlayer;
        if (mMainCameraAudioListener.IsAlive()) mMainCameraAudioListener.Enabled = !isAtPlayer;
    }
}
