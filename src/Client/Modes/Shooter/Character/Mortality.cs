using System.Collections;
using Protocol.Rooms;

namespace Client;

/// <summary>Shows the hits, knock-outs and respawns of one character, as the room decides them.</summary>
sealed class Mortality(PWInputController controls, PWPlayerPositionListener listener)
{
    const float kNumberOffset = 1.3f, kFlickerTime = 0.1f, kBadgeDelay = 0.25f, kGhostScale = 1.25f, kDealtNumberSize = 12;
    /// <summary>Longest time in seconds that the local player's health waits for a bullet to arrive.</summary>
    const float kMaxWait = 0.25f;

    static readonly Color sReceivedColor = new(0.16f, 0.75f, 1), sOthersColor = new(0.97f, 0.19f, 0.35f), sDealtColor = Util.GetColor("FFD23F");

    /// <summary>True until the local player is shown the points that they got for the character's knock-out, and again once the character respawns.</summary>
    bool isShow = true;
    int mPendingHits;
    string mLastShooter = "";
    Routine? mDisabling;

    public bool IsDisabled { get; private set; }

    /// <summary>True while the respawn is applied. That takes only a single call of <see cref="AttemptToRespawnPlayer"/>.</summary>
    public bool IsRespawning { get; private set; }

    static GameManager Game => GameManager.GetInstance();
    static State? Room => Game.GameData.State;
    Actor? Player => listener.Player;
    Health Health => controls.PlayerHealth;
    Character Character => controls.Character;
    MyPumbleWarsManager? MyHud => controls.mainPlayer ? MyPumbleWarsManager.Instance : null;
    bool IsKnockedOut => IsDisabled || Character.Condition == CharacterCondition.Dead;
    /// <summary>True if the mode counts lives and the player has none left.</summary>
    bool IsOutOfLives => Game.IsLive && Player.GetNumberOfLives() < 1;

    /// <summary>
    /// Called when the room reports that a bullet has hit the character. If another human shot the local player, shows the damage a moment later, since the
    /// bullet needs time to arrive.
    /// </summary>
    public IEnumerator AttemptToReceiveDamage(BulletHitReceived hit)
    {
        mLastShooter = hit.kid;
        if (!controls.mainPlayer || hit.updatedHealth >= Health.Current) yield break;
        if (Find(hit.kid) is not { } killer || killer.Player.IsBot() || killer.GetWeaponConfigurator() is not { } weapon) yield break;
        float speed = weapon.BulletSpeed * PWPlayerPositionListener.bulletCompensationFactor;
        var (aim, timeToImpact, _) = LeadingAim.GetLeadingAim(controls.Node.WorldPosition, killer.Node.WorldPosition, controls.Walking.Velocity, speed);
        // Usually the real shot is already flying. Only a shot that wasn't seen is fired again.
        if (!killer.IsWeaponUse() && !killer.Player.IsDown() && aim != Vector2.Zero) killer.GetPositionListener()?.FireBullet(Vector2.Normalize(aim));
        mPendingHits++;
        yield return Wait.Seconds(MathF.Min(timeToImpact, kMaxWait));
        mPendingHits--;
        if (Player.GetHealth() is { } roomHealth && roomHealth.health < Health.Current && !IsKnockedOut) LowerHealthTo(roomHealth.health, hit.kid);
    }

    /// <summary>Changes the character's health to what the room says, and shows the hit or the healing.</summary>
    public void UpdatePlayerHealth()
    {
        if (Player.GetHealth() is not { } roomHealth || Player.GetPlayerStats() is not { } stats || roomHealth.health == Health.Current) return;
        int health = roomHealth.health;
        bool isLess = health < Health.Current;
        switch (roomHealth.UpdateReason)
        {
            // CharacterRevivableAbility shows how players go down and are revived.
            case PlayerHealth.Type.Down or PlayerHealth.Type.Revive:
                break;
            case PlayerHealth.Type.Bullet:
                UpdateAfterBullet(health, isLess);
                break;
            // This damage never raises the health that is shown.
            case PlayerHealth.Type.Storm or PlayerHealth.Type.Fire or PlayerHealth.Type.Grenade:
                if (isLess) LowerHealthWithoutShooter(health, roomHealth.UpdateReason);
                break;
            default:
                if (controls.mainPlayer && IsHealingInBush(roomHealth, stats)) controls.PowerUps.PlayHeal();
                Health.Current = health;
                break;
        }
    }

    void UpdateAfterBullet(int health, bool isLess)
    {
        // AttemptToReceiveDamage shows the hit when the bullet arrives. Only a knock-out is shown at once.
        bool isBulletOnItsWay = mPendingHits > 0 && health > 0;
        if (isBulletOnItsWay) return;
        if (isLess) LowerHealthTo(health, mLastShooter);
        else Health.Current = health;
    }

    void LowerHealthWithoutShooter(int health, PlayerHealth.Type reason)
    {
        if (reason == PlayerHealth.Type.Storm && controls.mainPlayer) QZ_MiniTasks.QZ_SoundManager.Instance.PlayBeside("Storm_Sting");
        LowerHealthTo(health, shooterId: "");
    }

    public void LowerHealthTo(int health) => LowerHealthTo(health, mLastShooter);

    public void ProcessPlayerDeath()
    {
        if (Player.GetCTFPlayer() is not { isKilled: true } stats || IsKnockedOut) return;
        OnPlayerKilled();
        SideKillPlayerInfoPopupScript.Instance?.ShowStatus(stats.killerId, Player!.Id, stats.assistPlayerId);
        if (Room.MyPlayer() is not { } me || me.IsSpectator()) return;
        if (me.GetCTFPlayer() is { isKilled: true }) UnFollowMyCameraToKillerPlayerIfKillerIsKilled();
        else if (isShow && stats.killerId.Length > 0) ShowReward(stats, me);
    }

    public void OnPlayerKilled()
    {
        if (IsKnockedOut) return;
        KnockOut();
        Character.Animator?.Trigger("Death");
        Health.DeathFeedbacks?.Play(controls.Node.WorldPosition + Vector2.UnitY);
        mDisabling = listener.Run(AttemptToDisablePlayer(MatchRules.Of<ShooterRules>().Respawn.BodyStays));
    }

    /// <summary>Applies a knock-out that happened before the character was created.</summary>
    public void CatchUp()
    {
        if (Player.GetCTFPlayer() is not { isKilled: true }) return;
        Vanish();
        if (controls.mainPlayer && IsOutOfLives) BecomeGhost();
    }

    public void Vanish()
    {
        if (IsDisabled) return;
        KnockOut();
        DisablePlayer();
    }

    public IEnumerator AttemptToDisablePlayer(float delay)
    {
        yield return Wait.Seconds(delay);
        DisablePlayer();
    }

    /// <summary>Called when the wait for the respawn is over. Lets the character respawn, unless its player has no lives left or the match is over.</summary>
    public void AttemptToRespawnPlayer()
    {
        listener.UpdatePlayer();
        if (IsRespawning || !IsKnockedOut) return;
        if (Player is null || IsOutOfLives || Room.IsMatchOver()) return;
        // The body may not have disappeared yet.
        listener.Stop(mDisabling);
        IsRespawning = true;
        OnPlayerRespawn();
        IsRespawning = false;
        IsDisabled = false;
        isShow = true;
    }

    /// <summary>Turns the local player's character into a ghost that nobody can touch, once they have no lives left.</summary>
    public void BecomeGhost()
    {
        if (controls.Node.Get<PumbleWarSpectatorScript>() is not null) return;
        listener.Stop(mDisabling);
        IsDisabled = true;
        controls.Node.Get<FogOfWarCoreVision>()?.ResetAfterMeKill();
        // A player who had only one life isn't told that they ran out of lives.
        string message = Player.GetMaxLives() > 1 ? QZ_UI_Screen_Strings.OUT_OF_LIVES : ScriptLocalization.Get("YOU ARE OUT!");
        PWConsoleMessageScript.Instance?.InitConsoleMessage(message, showDelay: 0.5f, hideDelay: 5, messagingLevel: MessagingLevel.ALL);
        Game.GameObjectData.PWSpectatorCharacter = Character;
        EnableColliders(false);
        CTFSpawnPositionScript.Instance?.EnableGhostCollision();
        Layering.ChangeLayersRecursively(controls.Node, "Ghost");
        controls.PlayerWeapon.Permitted = false;
        Health.Node.Active = false;
        controls.Avatar.Node.Active = true;
        controls.SetSpectatorSkin();
        controls.Node.Scale = new(kGhostScale);
        controls.Node.Add<PumbleWarSpectatorScript>().Avatar = controls.Avatar;
        controls.EnableStormDirectionMarkers(false);
        Character.Condition = CharacterCondition.Normal;
        controls.Facing.Mode = FacingMode.Movement;
        Character.Input?.Detects = true;
        listener.Run(EnablePlayerMovement(delay: 0.1f));
        FollowMySelf();
        PumbleWarSpectatorUI.Instance?.ShowUI();
    }

    void KnockOut()
    {
        if (MyHud is { } hud)
        {
            hud.EnableJoysitcks(false);
            hud.ReSetPowerUpButtonInfo(isMyPlayerDeath: true);
            Character.Input?.Detects = false;
        }
        controls.Bot.Pause(true);
        controls.PowerUps.End();
        controls.SpeedPowerUpFeedback.Stop();
        controls.HidingSpotFeedback.Stop();
        controls.PlayerWeapon.ShootStop();
        Character.Condition = CharacterCondition.Dead;
        controls.Walking.Reset();
        Health.Current = 0;
        EnableColliders(false);
        ShowMarkers(false);
        Character.Animator?.Set("Down", false);
    }

    void ShowReward(PlayerStats stats, Actor me)
    {
        bool isMyKill = me.Id.Text == stats.killerId;
        bool isAssist = !isMyKill && stats.assistPlayerId.Split(',').Contains(me.Id);
        if (!isMyKill && !isAssist) return;
        isShow = false;
        controls.StartPointCollectAnim(stats, isAssist);
        if (isMyKill) controls.KilledFeedback.Play();
        listener.Run(ShowBadge(isAssist));
    }

    static IEnumerator ShowBadge(bool isAssist)
    {
        yield return Wait.Seconds(kBadgeDelay);
        if (!UIManager.Instance.IsOpen(ScreenId.PumbleWarTargetKilledID)) PumbleWarTargetKilled.Open(isAssist);
    }

    /// <summary>Moves the camera back to the local player if it was following their killer, who has now been knocked out as well.</summary>
    void UnFollowMyCameraToKillerPlayerIfKillerIsKilled()
    {
        if (PWGameManager.Instance?.CameraController.Target == Character && UIManager.Instance.GetScreen(ScreenId.KillCamePopUpScreenId) is not null)
            FollowMySelf();
    }

    static void FollowMySelf() => PWGameManager.Instance?.StartCameraFollowForMyPlayer();

    void DisablePlayer()
    {
        if (IsDisabled) return;
        controls.Avatar.Node.Active = false;
        // A player who won't respawn becomes a ghost where they fell.
        if (!IsOutOfLives) listener.Place(RespawnPlace);
        IsDisabled = true;
    }

    void OnPlayerRespawn()
    {
        Character.Reset();
        Character.Condition = CharacterCondition.Normal;
        listener.Place(RespawnPlace);
        if (Game.IsSwapHero) SetPlayerSkin();
        // Restores the health after every knock-out, also if the player has kept the hero.
        controls.InitHealthAfterSwapChara();
        EnableColliders(true);
        controls.Avatar.Node.Active = true;
        ShowMarkers(true);
        controls.StopPointCollectAnim();
        Character.Animator?.Rebind();
        Character.Animator?.Play("Spawn");
        controls.PlaySpawnEffect();
        controls.UpdateShield();
        // If the player is still disconnected, the character goes on shooting by itself.
        listener.OnPlayerDisconnected();
        controls.Bot.Pause(false);
        if (MyHud is { } hud) TakeControlAgain(hud);
        // Walking is enabled for characters that this client moves, bots included. They drop in from above before they can walk.
        if (controls.Walking.Enabled) listener.Run(EnablePlayerMovement(controls.Avatar.Data?.LengthOf("spawn") ?? 0));
    }

    void TakeControlAgain(MyPumbleWarsManager hud)
    {
        Character.Input?.Detects = true;
        hud.ReSetPowerUpButtonInfo(isMyPlayerDeath: false);
        hud.EnableJoysitcks(true);
        controls.ShowSpawnHolders();
        // The spawn point is marked for as long as a body stays visible.
        controls.AttemptToDisableSpawnHolders(MatchRules.Of<ShooterRules>().Respawn.BodyStays);
        FollowMySelf();
        bool isFirstRespawn = Player.GetMaxLives() == Player.GetNumberOfLives() + 1;
        if (isFirstRespawn) IngameOnboardingManager.GetInstance().ShowMsg(INGAME_PROMT_MSG.FIRST_RESPAWN_AFTER_DEATH, delay: 0);
        else if (Game.IsLive) ShowLives();
    }

    /// <summary>Keeps the character from walking until the delay is over.</summary>
    IEnumerator EnablePlayerMovement(float delay)
    {
        controls.Walking.Forbidden = true;
        yield return Wait.Seconds(delay);
        controls.Walking.Forbidden = false;
        if (Character.Condition == CharacterCondition.Normal) Character.Animator?.Play("Idle");
    }

    /// <summary>Changes the hero if the player has chosen another one while they were knocked out.</summary>
    void SetPlayerSkin()
    {
        if (Player.GetHeroId() == controls.PlayerConfigurator.PlayerConfig?.PlayerId) return;
        controls.isSkinApplied = false;
        controls.SetHeroStats();
        controls.PlayerController.SetPlayerComponents(Player!);
        if (controls.mainPlayer) PWGameManager.Instance?.SetLoadout(controls.PlayerController.loadout);
    }

    void ShowLives()
    {
        int left = Player.GetNumberOfLives();
        bool isLast = left == 1;
        string number = isLast ? QZ_UI_Screen_Strings.LAST : $"{left}";
        string word = isLast ? QZ_UI_Screen_Strings.LIFE : QZ_UI_Screen_Strings.LIVES;
        PWConsoleMessageScript.Instance?.InitConsoleMessage($"<color=#FF0000>{number} {word}</color> {QZ_UI_Screen_Strings.REMAINING}",
            showDelay: 0.5f, hideDelay: 3, messagingLevel: MessagingLevel.LIVE_PLAYER);
    }

    bool IsHealingInBush(PlayerHealth roomHealth, PlayerStats stats)
    {
        bool isStillHealing = roomHealth.UpdateReason == PlayerHealth.Type.Grass && roomHealth.health < Health.Maximum;
        return isStillHealing && !stats.isKilled && Player.GetPlayerHidden() is { isHidden: true };
    }

    /// <summary>Sets the health to the given lower value, and shows the hit.</summary>
    void LowerHealthTo(int health, string shooterId)
    {
        int amount = Health.Current - health;
        var shooter = Find(shooterId);
        var at = controls.Node.WorldPosition;
        bool comesFromRight = shooter is not null && shooter.Node.WorldPosition.X > at.X;
        Health.Damage(amount, shooter?.Node, kFlickerTime, invincible: 0);
        bool isMyShot = shooter is { mainPlayer: true };
        // The number appears on the side that is away from the shooter.
        var numberPlace = at + new Vector2(comesFromRight ? -kNumberOffset : kNumberOffset, kNumberOffset);
        if (isMyShot) Health.HitBar?.Show(amount, numberPlace, sDealtColor, kDealtNumberSize);
        else if (controls.mainPlayer) Health.HitBar?.Show(amount, numberPlace, sReceivedColor);
        else if (!controls.IsInFog) Health.HitBar?.ShowQuietly(amount, numberPlace, sOthersColor);
        // Shields and the like must not make the health differ from what the room knows.
        if (Health.Current != health) Health.Current = health;
    }

    Vector2 RespawnPlace
    {
        get
        {
            if (CTFSpawnPositionScript.Instance?.GetSpawnPos(Player) is not { } spawnPoint) return controls.Node.WorldPosition;
            return MainGame.Scripts.Game.CircleOfDeath.Instance?.SafeRespawnPoint(spawnPoint)
                ?? StormHandler.Instance?.SafeRespawnPoint(spawnPoint) ?? spawnPoint;
        }
    }

    void ShowMarkers(bool shown)
    {
        controls.HealthBar.Shown = shown;
        controls.ShowPlayerName(shown);
        controls.SetCurrentPlayerIcon(shown);
        controls.PlayerController.MinimapPlayer(shown);
        // This hides the ammo bar while the character is dead.
        controls.Weapon.ShowAmmo();
        listener.ShowPingIcon(shown);
        if (MyHud is not { } hud) return;
        // Hides the arrows that point out the local player at the spawn point. On a respawn, TakeControlAgain then shows them anew.
        controls.HideSpawnHolders();
        hud.ToggleAutoAimVision(shown && Game.ProfileManager.isAutoAimVisionEnabled);
    }

    void EnableColliders(bool on)
    {
        controls.Node.Get<Collider>()!.Enabled = on;
        Health.Node.Get<Collider>()!.Enabled = on;
    }

    static PWInputController? Find(string id) => Game.GetPWPlayerController(id)?.InputController;
}
