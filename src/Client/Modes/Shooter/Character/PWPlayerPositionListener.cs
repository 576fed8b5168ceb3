using System.Collections;
using Protocol.Rooms;

namespace Client;

/// <summary>Keeps a character in step with what the room says of his player: places, shots, hits, falls and returns.</summary>
public sealed class PWPlayerPositionListener : ActorCompListener
{
    const float bulletCompensationFactor = 1.15f;

    [Field] PWInputController InputController = null!;
    [Field] Image? pingIcon;

    RemoteMovement mMovement = null!;
    Mortality mMortality = null!;
    Actor? player;

    public Actor? Player => player;
    public bool IsRespawning => mMortality.IsRespawning;
    public bool IsDisabled => mMortality.IsDisabled;
    public bool isInvincible { get; private set; }

    static GameManager Game => GameManager.GetInstance();
    static State? Room => Game.GameData.State;

    /// <summary>Somebody else's client decides what he does.</summary>
    bool IsRemote => player is not null && !player.IsMe() && !player.IsSpectator() && !player.IsMyBot() && !InputController.Bot.IsOn;

    public void UpdatePlayer() => player = Room.GetActorPlayer(InputController.Character.PlayerId);

    /// <summary>Another player's shot, seen here; it hurts nobody.</summary>
    public void SimulateFireBullet(WeaponAnimation? shot, string playerId)
    {
        if (shot is null || playerId != player?.Id || InputController.Weapon is not { Gun: { } gun, Aim: { } aim }) return;
        aim.CurrentAim = new Vector2(shot.aimx, shot.aimy) / 1000;
        InputController.Facing.FacesRight = gun.FacesRight = aim.FacesRight = shot.ifr;
        aim.Recompute();
        BulletFireCompensation();
        gun.Fire();
        InputController.Weapon.SetWeaponUse();
    }

    /// <summary>One shot along a given way.</summary>
    public void FireBullet(Vector2 aim)
    {
        if (InputController.Weapon is not { Gun: { } gun, Aim: { } pointer }) return;
        pointer.CurrentAim = aim;
        pointer.Recompute();
        InputController.Facing.FacesRight = gun.FacesRight = aim.X >= 0;
        BulletFireCompensation();
        gun.Fire();
    }

    /// <summary>Bullets of a slow connection hurry, so that they end where their shooter saw them end.</summary>
    public void BulletFireCompensation() => InputController.GetWeaponConfigurator()?.Quicken(
        player.GetPlayerLatency() >= Game.GameData.GetBulletFireCompensationLatency() ? bulletCompensationFactor : 1);

    public void SetLatencyIcon(int latency)
    {
        if (pingIcon is null) return;
        pingIcon.Node.Active = latency > 200;
        pingIcon.Color = Color.Parse(latency > 500 ? "#FF417F" : "#FFD23F")!.Value;
    }

    public void ShowPingIcon(bool shown)
    {
        if (shown) SetLatencyIcon(0);
        else if (pingIcon is not null) pingIcon.Node.Active = false;
    }

    /// <summary>Out of lives: from now on a ghost who watches.</summary>
    public void PlayerAsSpectator() => mMortality.BecomeGhost();

    internal void Place(Vector2 place)
    {
        if (IsRemote) mMovement.Place(place);
        else InputController.Node.WorldPosition = place;
    }

    protected override void OnCreated()
    {
        mMovement = new RemoteMovement(InputController);
        mMortality = new Mortality(InputController, this);
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Game.RaiseEvent += OnGameEventRaised;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Game.RaiseEvent -= OnGameEventRaised;
    }

    protected override void OnFirstFrame() => SetLatencyIcon(0);

    protected override void OnFrame()
    {
        UpdatePlayer();
        if (IsRemote && !IsRespawning && !IsDisabled && player.IsActive()) mMovement.UpdatePlayerPosition(player!);
    }

    protected override void OnStep()
    {
        if (IsRemote && !IsRespawning && !IsDisabled && InputController.IsInitialised && player.GetPlayerStats() is { isKilled: false }) mMovement.SyncPlayerPosition();
    }

    protected override void OnActorCompUpdated(ActorCompUpdatedEventArgs e)
    {
        if (e.actorId != InputController.Character.PlayerId)
        {
            if (e.CompUpdated.Type == Types.SQUAD_COMP_OWNER) InitialiseBots();
            return;
        }
        if (Room.MatchStatus() is "" or Statuses.PW_SCORE_UPDATE or Statuses.PW_GAME_END) return;
        UpdatePlayer();
        switch (e.CompUpdated.Data)
        {
            case BulletHitReceived hit: mMortality.ReceiveHit(hit); break;
            case PlayerHealth: mMortality.UpdatePlayerHealth(); break;
            case EquippedPowerUpV2 or PowerUpEquipped: InputController.PowerUps.UpdatePowerUpState(); break;
            case PlayerStats: mMortality.ProcessPlayerDeath(); break;
            case DisconnectedData lost: TakeOver(lost.isDisconnected); break;
            case LatencyComp latency: SetLatencyIcon((player.GetMyOwner() ?? player).GetPlayerLatency() is var owner and > 0 ? owner : latency.Latency); break;
        }
    }

    protected override void OnActorCompAdded(ActorCompAddedEventArgs e)
    {
        if (e.CompAdded.Type == Types.SQUAD_COMP_OWNER) InitialiseBots();
        if (e.ActorId != InputController.Character.PlayerId) return;
        UpdatePlayer();
        if (e.CompAdded.Data is DisconnectedData lost) TakeOver(lost.isDisconnected);
        if (e.CompAdded is { Type: Types.TIMER, Id: Ids.RESPAWN_INVINCIBLE_TIMER }) ToggleInvincibility(isInvincible = true);
        if (e.CompAdded.Data is BulletHitReceived hit) mMortality.ReceiveHit(hit);
    }

    protected override void OnActorCompRemoved(ActorCompRemovedEventArgs e)
    {
        if (e.actorId != InputController.Character.PlayerId || e.CompRemoved.Type != Types.TIMER) return;
        if (e.CompRemoved.Id == Ids.RESPAWN_INVINCIBLE_TIMER) ToggleInvincibility(isInvincible = false);
        if (e.CompRemoved.Id == Ids.RESPAWN_TIMER) Run(mMortality.AttemptToRespawnPlayer());
    }

    internal void ToggleInvincibility(bool on) => mMortality.Shield(on);

    void OnGameEventRaised(string name, CoreEvent? told)
    {
        if (told is BulletFireEvent { AnimationData: { } shot } && IsRemote) SimulateFireBullet(shot, shot.playerId);
    }

    void InitialiseBots()
    {
        if (PWGameManager.Instance is not { isReady: true }) return;
        UpdatePlayer();
        InputController.Player = player;
        InputController.InitialiseBot();
    }

    /// <summary>Who is cut off goes on fighting by himself, on the client that owns his squad.</summary>
    void TakeOver(bool isAway)
    {
        if (player is null || player.IsMe() || player.IsBot()) return;
        bool here = isAway && Room.IsMatchRunning() && Room.GetSquadOwnerId(player.PlayerIds()?.SquadId) == Room.MyPlayer()?.Id;
        if (here != InputController.Bot.IsOn) InputController.ToggleBot(here);
    }
}
