using System.Collections;
using Protocol.Rooms;

namespace Client;

/// <summary>Keeps a character up to date with the data of the room: position, shots, hits, knock-outs and respawns.</summary>
public sealed class PWPlayerPositionListener : ActorCompListener
{
    public const float bulletCompensationFactor = 1.15f;
    const float kTimersDelay = 0.4f;

    [Field] PWInputController InputController = null!;
    [Field] Image? pingIcon;
    Character _character = null!;
    RemoteMovement mMovement = null!;
    Mortality mMortality = null!;
    Routine? mResuming;
    Actor? player;
    float currentBulletSpeed, currentBulletLifetime;

    public Actor? Player => player;
    public bool IsRespawning => mMortality.IsRespawning;
    public bool IsDisabled => mMortality.IsDisabled;
    public bool isInvincible { get; private set; }

    static GameManager Game => GameManager.GetInstance();
    static State? Room => Game.GameData.State;
    /// <summary>True if another client controls the character.</summary>
    bool IsRemote => player is not null && !InputController.mainPlayer && !InputController.Bot.IsOn && !player.IsMyBot();
    /// <summary>True while the character follows the positions that another client uploads.</summary>
    bool IsMovedRemotely => IsRemote && !IsRespawning && !IsDisabled;
    bool IsDisconnected => player.IsDisconnectedNow();

    public void UpdatePlayer() => player = Room.GetActorPlayer(_character.PlayerId);

    /// <summary>Applies what happened to the player before the character was created.</summary>
    public void CatchUp()
    {
        UpdatePlayer();
        ToggleInvincibility(player.GetTimer(Ids.RESPAWN_INVINCIBLE_TIMER) is not null);
        OnPlayerDisconnected();
        mMortality.CatchUp();
        if (player.GetTimer(Ids.PLAYER_POWER_UP_TIMER) is not null) InputController.PowerUps.UpdatePowerUpState();
    }

    /// <summary>Shows a shot of another player. It does no damage.</summary>
    public void SimulateFireBullet(WeaponAnimation? shot, string playerId)
    {
        if (shot is null || playerId != player?.Id.Text || !IsRemote) return;
        var aim = new Vector2(shot.aimx, shot.aimy) / 1000; // sent in thousandths
        FireBullet(aim);
        // A character that aims almost straight up or down may face either side.
        InputController.Facing.FacesRight = shot.ifr;
    }

    public void FireBullet(Vector2 aim)
    {
        if (InputController.Weapon is not { Gun: { } gun, Aim: { } pointer }) return;
        pointer.CurrentAim = aim;
        pointer.Recompute();
        InputController.Facing.FacesRight = GetFacingDirectionFromAim(aim) > 0;
        BulletFireCompensation();
        gun.Fire();
    }

    public static int GetFacingDirectionFromAim(Vector2 aim) => aim.X < 0 ? -1 : 1;

    /// <summary>Makes the bullets of a player with a slow connection fly faster and for longer, to make up for the delay.</summary>
    public void BulletFireCompensation()
    {
        AttemptToSetCurrentBulletTime();
        float factor = player.GetPlayerLatency() >= Game.GameData.GetBulletFireCompensationLatency() ? bulletCompensationFactor : 1;
        InputController.GetWeaponConfigurator()?.SetBullets(currentBulletSpeed * factor, currentBulletLifetime * factor);
    }

    /// <summary>Shows the icon for a slow connection, or hides it if the latency is low.</summary>
    public void SetLatencyIcon(int latency) => QZ_UtilityClass.SetPingRateIcon(pingIcon, latency);

    /// <summary>Sets whether the icon for a slow connection may be shown, and hides it until the next report of a high latency.</summary>
    public void ShowPingIcon(bool shown)
    {
        SetLatencyIcon(0);
        pingIcon?.Enabled = shown;
    }

    public void ToggleInvincibility(bool on)
    {
        isInvincible = on;
        InputController.UpdateShield();
    }

    /// <summary>Turns a player who has no lives left into a ghost that watches the match.</summary>
    public void PlayerAsSpectator() => mMortality.BecomeGhost();

    public void ExecuteTDMPowerupsForBots() => InputController.SendPowerUpActivatedData();

    /// <summary>If the character is a bot, starts or stops it on this client. Bots run on the client of their squad's owner, who may have changed.</summary>
    public void InitialiseBots()
    {
        if (PWGameManager.Instance is not { isReady: true }) return;
        UpdatePlayer();
        InputController.Player = player ?? InputController.Player;
        InputController.InitialiseBot();
    }

    /// <summary>Sets the character's health to the given lower value, and shows the hit.</summary>
    internal void LowerHealthTo(int health) => mMortality.LowerHealthTo(health);

    internal void Place(Vector2 place) => mMovement.Place(place);

    /// <summary>
    /// If the player is disconnected, makes the character shoot by itself. All clients do so, but only the squad's owner reports what it hits.
    /// </summary>
    internal void OnPlayerDisconnected()
    {
        if (!InputController.mainPlayer && IsDisconnected && Room.IsMatchRunning()) InputController.Weapon.SetUnattended(true);
    }

    protected override void OnCreated()
    {
        _character = Node.GetAbove<Character>()!;
        mMovement = new RemoteMovement(InputController);
        mMortality = new Mortality(InputController, this);
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Game.RaiseEvent += OnGameEventRaised;
        SetLatencyIcon(0);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Game.RaiseEvent -= OnGameEventRaised;
    }

    protected override void OnFrame()
    {
        UpdatePlayer();
        if (IsMovedRemotely) mMovement.UpdatePlayerPosition(player!);
        // The character of a player who has left the room disappears.
        else if (player is null && InputController is { IsInitialised: true, mainPlayer: false } && Room is not null) mMortality.Vanish();
    }

    protected override void OnStep()
    {
        if (IsMovedRemotely && InputController.IsInitialised && _character.Condition != CharacterCondition.Dead) mMovement.SyncPlayerPosition();
    }

    protected override void OnPaused(bool paused)
    {
        if (paused) return;
        Stop(mResuming);
        mResuming = Run(UpdatePowerUpTimer(kTimersDelay));
    }

    protected override void OnActorCompUpdated(ActorCompUpdatedEventArgs e)
    {
        if (e.actorId != _character.PlayerId)
        {
            if (e.CompUpdated.Type == Types.SQUAD_COMP_OWNER) OnSquadOwnerUpdated();
            return;
        }
        // Most updates are positions, which are read in every frame anyway.
        if (e.CompUpdated.Data is PWPlayerPosition or SFSVect2 || !InputController.IsInitialised) return;
        // What is reported before the match, or once it is decided, has no effect on the characters.
        if (Room.MatchStatus() is "" or Statuses.PW_SCORE_UPDATE or Statuses.PW_GAME_END) return;
        UpdatePlayer();
        switch (e.CompUpdated.Data)
        {
            case WeaponAnimation shot: SimulateFireBullet(shot, e.actorId); break;
            case BulletHitReceived hit: Run(mMortality.AttemptToReceiveDamage(hit)); break;
            case PlayerHealth: mMortality.UpdatePlayerHealth(); break;
            case PlayerStats: mMortality.ProcessPlayerDeath(); break;
            case PowerUpEquipped: InputController.PowerUps.ActivatePowerUpButton(); break;
            case EquippedPowerUpV2: InputController.PowerUps.UpdatePowerUpState(); break;
            // This client also counts the power-ups of bots on other clients, since it may have to take them over.
            case PlayerHealing { isHealing: true } when IsRemote: InputController.healthPowerUpSlot?.RemoveFromSlot(); break;
            case DisconnectedData: OnPlayerReconnected(); break;
            case LatencyComp: OnPlayerLatencyUpdated(); break;
            case BotDifficultyLevel: InputController.Bot.ApplyDifficulty(); break;
        }
    }

    protected override void OnActorCompAdded(ActorCompAddedEventArgs e)
    {
        if (e.CompAdded.Type == Types.SQUAD_COMP_OWNER) OnSquadOwnerCompAdded();
        if (e.ActorId != _character.PlayerId) return;
        UpdatePlayer();
        if (e.CompAdded.Data is DisconnectedData) OnPlayerDisconnected();
        if (e.CompAdded is { Type: Types.TIMER, Id: Ids.RESPAWN_INVINCIBLE_TIMER }) ToggleInvincibility(true);
    }

    protected override void OnActorCompRemoved(ActorCompRemovedEventArgs e)
    {
        if (e.actorId != _character.PlayerId) return;
        switch (e.CompRemoved)
        {
            case { Type: Types.TIMER, Id: Ids.RESPAWN_INVINCIBLE_TIMER }: ToggleInvincibility(false); break;
            case { Type: Types.TIMER, Id: Ids.RESPAWN_TIMER }: mMortality.AttemptToRespawnPlayer(); break;
            case { Type: Types.EQUIPPED_POWER_UP_INFO }: OnPowerUpRemoved(); break;
            case { Type: Types.GUN }: OnGunCompRemoved(); break;
        }
    }

    void OnGameEventRaised(string name, CoreEvent? gameEvent)
    {
        if (gameEvent is BulletFireEvent { AnimationData: { } shot }) SimulateFireBullet(shot, shot.playerId);
    }

    /// <summary>Reads how fast and how long the bullets fly. This is done before each shot, because the super weapon has other bullets.</summary>
    void AttemptToSetCurrentBulletTime()
    {
        if (InputController.GetWeaponConfigurator() is not { } weapon) return;
        currentBulletSpeed = weapon.BulletSpeed;
        currentBulletLifetime = weapon.BulletLifetime;
    }

    /// <summary>Called when the player has reconnected, or has been disconnected once more.</summary>
    void OnPlayerReconnected()
    {
        if (IsDisconnected) OnPlayerDisconnected();
        else if (InputController.Weapon.IsUnattended) InputController.Weapon.SetUnattended(false);
    }

    void OnSquadOwnerCompAdded() => InitialiseBots();

    void OnSquadOwnerUpdated() => InitialiseBots();

    /// <summary>Shows the player's latency. A bot has the latency of the client that controls it.</summary>
    void OnPlayerLatencyUpdated()
    {
        Actor? owner = player.IsBot() ? player.GetMyOwner() : null;
        SetLatencyIcon((owner ?? player).GetPlayerLatency());
    }

    void OnPowerUpRemoved() => InputController.PowerUps.HandlePowerupReset();

    /// <summary>Called when the player loses the gun of a power-up. The power-up ends as well. Our server has no such guns.</summary>
    void OnGunCompRemoved()
    {
        OnPowerUpRemoved();
        if (InputController.mainPlayer && player.GetCTFPlayer() is { isKilled: false }) MyPumbleWarsManager.Instance?.SetPowerCoolDownTime();
    }

    /// <summary>Corrects the countdown of the power-up, which stood still while the game was minimised.</summary>
    IEnumerator UpdatePowerUpTimer(float delay)
    {
        yield return Wait.Seconds(delay);
        InputController.PowerUps.ReadTimer();
    }
}
