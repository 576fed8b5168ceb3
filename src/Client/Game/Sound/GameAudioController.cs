using Protocol.Rooms;
using QZ.Game;
using QZ_MiniTasks;

namespace Client;

/// <summary>Music and sounds of a lobby.</summary>
public sealed class GameAudioController : Component
{
    const float kMaxVoiceCooldown = 3;

    [Field] Sound mBgMusic = null!;
    [Field] Sound mPlayerJoinedClip = null!;
    [Field] Sound mPlayerLeftClip = null!;

    IGameSessionManager? lobbyManager;

    /// <summary>Seconds until a spoken comment on players who join or leave may follow. There are no such comments yet, so nothing waits for it.</summary>
    float voiceOutputCooldown;

    protected override void OnCreated()
    {
        EventManager.AddEventListener<ActorAddedEventArgs>(OnPlayerJoined);
        EventManager.AddEventListener<ActorRemovedEventArgs>(OnPlayerLeft);
    }

    protected override void OnDestroyed()
    {
        lobbyManager?.OnGameStatusUpdated -= OnGameStatusUpdated;
        EventManager.RemoveEventListener<ActorAddedEventArgs>(OnPlayerJoined);
        EventManager.RemoveEventListener<ActorRemovedEventArgs>(OnPlayerLeft);
    }

    protected override void OnFrame() => voiceOutputCooldown -= Clock.Delta;

    public void Init(IGameSessionManager sessionManager)
    {
        lobbyManager?.OnGameStatusUpdated -= OnGameStatusUpdated;
        lobbyManager = sessionManager;
        lobbyManager.OnGameStatusUpdated += OnGameStatusUpdated;
        MenuMusic.PlayLobby(mBgMusic);
    }

    public void Reset()
    {
        if (lobbyManager != null) MenuMusic.EndLobby();
        lobbyManager?.OnGameStatusUpdated -= OnGameStatusUpdated;
        lobbyManager = null;
    }

    public void PlayButtonClick() => QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickPositive);

    /// <summary>Stops the sound of footsteps when the match of a classic room begins.</summary>
    void OnGameStatusUpdated()
    {
        if (lobbyManager?.GetGameData()?.Game?.GameStatus is GameStatus.MATCH_INIT or GameStatus.IN_ISLAND_INT)
            QZ_SoundManager.Instance.StopAudioClip(QZ_AudioSourceFor.ePlayerMovementSource);
    }

    void OnPlayerJoined(ActorAddedEventArgs e) => Play(e.ActorAdded, mPlayerJoinedClip);
    void OnPlayerLeft(ActorRemovedEventArgs e) => Play(e.ActorRemoved, mPlayerLeftClip);

    void Play(Actor actor, Sound clip)
    {
        if (actor.Type != Types.PLAYER) return;
        RestartVoiceCooldown();
        QZ_SoundManager.Instance.PlayAudioClip(clip);
    }

    /// <summary>Begins a new cooldown if the last one is over.</summary>
    void RestartVoiceCooldown()
    {
        if (voiceOutputCooldown < 0) voiceOutputCooldown = App.Random.NextSingle() * kMaxVoiceCooldown;
    }
}
