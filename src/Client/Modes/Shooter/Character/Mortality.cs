using System.Collections;
using Protocol.Rooms;

namespace Client;

/// <summary>Hits, knock-outs and returns of one character, as the room decides them.</summary>
sealed class Mortality(PWInputController controls, PWPlayerPositionListener listener)
{
    const float kBeside = 1.3f, kFlicker = 0.1f, kShowsAfter = 0.25f, kGhostSize = 1.25f, kDealt = 12;
    /// <summary>However far the bullet has to come, my health does not lie for longer.</summary>
    const float kLongestWait = 0.25f;

    static readonly Color sMine = new(0.16f, 0.75f, 1), sTheirs = new(0.97f, 0.19f, 0.35f), sDealt = Util.GetColor("FFD23F");

    bool isShow = true;
    int mReplays;
    string mLastShooter = "";
    Routine? mParking;

    public bool IsDisabled { get; private set; }
    public bool IsRespawning { get; private set; }

    static GameManager Game => GameManager.GetInstance();
    static State? Room => Game.GameData.State;
    Actor? Player => listener.Player;
    Health Health => controls.PlayerHealth;
    Character Character => controls.Character;
    MyPumbleWarsManager? MyHud => controls.mainPlayer ? MyPumbleWarsManager.Instance : null;
    bool IsOut => IsDisabled || Character.Condition == CharacterCondition.Dead;

    /// <summary>Somebody's bullet met him. What a human did to me waits until I see the bullet arrive.</summary>
    public IEnumerator AttemptToReceiveDamage(BulletHitReceived hit)
    {
        mLastShooter = hit.kid;
        if (!controls.mainPlayer || hit.updatedHealth >= Health.Current || Find(hit.kid) is not { } killer || killer.Player.IsBot()) yield break;
        if (killer.GetWeaponConfigurator() is not { } weapon) yield break;
        float speed = weapon.BulletSpeed * PWPlayerPositionListener.bulletCompensationFactor;
        var (aim, timeToImpact, _) = LeadingAim.GetLeadingAim(controls.Node.WorldPosition, killer.Node.WorldPosition, controls.Walking.Velocity, speed);
        // mostly his real shot is on its way already: only one that was not seen is drawn again
        if (!killer.IsWeaponUse() && !killer.Player.IsDown() && aim != Vector2.Zero) killer.GetPositionListener()?.FireBullet(Vector2.Normalize(aim));
        mReplays++;
        yield return Wait.Seconds(MathF.Min(timeToImpact, kLongestWait));
        mReplays--;
        if (Player.GetHealth() is { } told && told.health < Health.Current && !IsOut) Hurt(told.health, hit.kid);
    }

    /// <summary>Brings the figure's health to what the room says.</summary>
    public void UpdatePlayerHealth()
    {
        if (Player.GetHealth() is not { } told || Player.GetPlayerStats() is not { } stats || told.health == Health.Current) return;
        bool isLess = told.health < Health.Current;
        switch (told.UpdateReason)
        {
            case PlayerHealth.Type.Bullet when mReplays > 0 && told.health > 0:
                break;
            case PlayerHealth.Type.Bullet when isLess:
                Hurt(told.health, mLastShooter);
                break;
            case PlayerHealth.Type.Storm or PlayerHealth.Type.Fire or PlayerHealth.Type.Grenade:
                if (!isLess) break;
                if (told.UpdateReason == PlayerHealth.Type.Storm && controls.mainPlayer) QZ_MiniTasks.QZ_SoundManager.Instance.PlayBeside("Storm_Sting");
                Hurt(told.health, "");
                break;
            // the ability to be helped up sees to these
            case PlayerHealth.Type.Down or PlayerHealth.Type.Revive:
                break;
            default:
                bool heals = told.UpdateReason == PlayerHealth.Type.Grass && told.health < Health.Maximum;
                if (heals && controls.mainPlayer && !stats.isKilled && Player.GetPlayerHidden() is { isHidden: true }) controls.PowerUps.PlayHeal();
                Health.Current = told.health;
                break;
        }
    }

    public void Hurt(int health) => Hurt(health, mLastShooter);

    public void ProcessPlayerDeath()
    {
        if (Player.GetCTFPlayer() is not { isKilled: true } stats || IsOut) return;
        OnPlayerKilled();
        SideKillPlayerInfoPopupScript.Instance?.ShowStatus(stats.killerId, Player!.Id, stats.assistPlayerId);
        if (Room.MyPlayer() is not { } me || me.IsSpectator()) return;
        if (me.GetCTFPlayer() is { isKilled: true }) UnFollowMyCameraToKillerPlayerIfKillerIsKilled();
        else if (isShow && stats.killerId.Length > 0) Celebrate(stats, me);
    }

    public void OnPlayerKilled()
    {
        if (IsOut) return;
        Fall();
        Character.Animator?.Trigger("Death");
        Health.DeathFeedbacks?.Play(controls.Node.WorldPosition + Vector2.UnitY);
        mParking = listener.Run(AttemptToDisablePlayer(MatchRules.Of<ShooterRules>().Respawn.BodyStays));
    }

    /// <summary>He fell before I came.</summary>
    public void CatchUp()
    {
        if (Player.GetCTFPlayer() is not { isKilled: true }) return;
        Vanish();
        if (controls.mainPlayer && Game.IsLive && Player.GetNumberOfLives() < 1) BecomeGhost();
    }

    public void Vanish()
    {
        if (IsDisabled) return;
        Fall();
        DisablePlayer();
    }

    public IEnumerator AttemptToDisablePlayer(float delay)
    {
        yield return Wait.Seconds(delay);
        DisablePlayer();
    }

    /// <summary>For the room he is back already, so a body that still lies there is not waited for.</summary>
    public void AttemptToRespawnPlayer()
    {
        listener.UpdatePlayer();
        if (IsRespawning || !IsOut || Player is null || (Game.IsLive && Player.GetNumberOfLives() < 1) || Room.IsMatchOver()) return;
        listener.Stop(mParking);
        IsRespawning = true;
        OnPlayerRespawn();
        IsRespawning = false;
        IsDisabled = false;
        isShow = true;
    }

    /// <summary>My lives are used up: the figure becomes a ghost that nobody touches.</summary>
    public void BecomeGhost()
    {
        if (controls.Node.Get<PumbleWarSpectatorScript>() is not null) return;
        listener.Stop(mParking);
        IsDisabled = true;
        controls.Node.Get<FogOfWarCoreVision>()?.ResetAfterMeKill();
        // who had only one has lost no others
        string words = Player.GetMaxLives() > 1 ? QZ_UI_Screen_Strings.OUT_OF_LIVES : ScriptLocalization.Get("YOU ARE OUT!");
        PWConsoleMessageScript.Instance?.InitConsoleMessage(words, 0.5f, 5, messagingLevel: MessagingLevel.ALL);
        Game.GameObjectData.PWSpectatorCharacter = Character;
        SetTouchable(false);
        CTFSpawnPositionScript.Instance?.EnableGhostCollision();
        Layering.ChangeLayersRecursively(controls.Node, "Ghost");
        Health.Node.Active = controls.PlayerWeapon.Permitted = false;
        controls.Avatar.Node.Active = true;
        controls.SetSpectatorSkin();
        controls.Node.Scale = new(kGhostSize);
        controls.Node.Add<PumbleWarSpectatorScript>().Avatar = controls.Avatar;
        controls.EnableStormDirectionMarkers(false);
        Character.Condition = CharacterCondition.Normal;
        controls.Facing.Mode = FacingMode.Movement;
        Character.Input?.Detects = true;
        listener.Run(EnablePlayerMovement(0.1f));
        FollowMySelf();
        PumbleWarSpectatorUI.Instance?.ShowUI();
    }

    void Fall()
    {
        if (MyHud is { } hud)
        {
            hud.EnableJoysitcks(false);
            hud.ReSetPowerUpButtonInfo(true);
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
        SetTouchable(false);
        ShowSigns(false);
        Character.Animator?.Set("Down", false);
    }

    void Celebrate(PlayerStats stats, Actor me)
    {
        bool isMine = me.Id.Text == stats.killerId, isAssist = !isMine && stats.assistPlayerId.Split(',').Contains(me.Id);
        if (!isMine && !isAssist) return;
        isShow = false;
        controls.StartPointCollectAnim(stats, isAssist);
        if (isMine) controls.KilledFeedback.Play();
        listener.Run(ShowBadge(isAssist));
    }

    static IEnumerator ShowBadge(bool isAssist)
    {
        yield return Wait.Seconds(kShowsAfter);
        if (!UIManager.Instance.IsOpen(ScreenId.PumbleWarTargetKilledID)) PumbleWarTargetKilled.Open(isAssist);
    }

    /// <summary>I was watching who knocked me out, and now he has fallen too.</summary>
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
        // who will not return haunts the place where he fell
        if (!Game.IsLive || Player.GetNumberOfLives() > 0) listener.Place(StartPlace);
        IsDisabled = true;
    }

    void OnPlayerRespawn()
    {
        Character.Reset();
        Character.Condition = CharacterCondition.Normal;
        listener.Place(StartPlace);
        if (Game.IsSwapHero) SetPlayerSkin();
        controls.InitHealthAfterSwapChara();
        SetTouchable(true);
        controls.Avatar.Node.Active = true;
        ShowSigns(true);
        controls.StopPointCollectAnim();
        Character.Animator?.Rebind();
        Character.Animator?.Play("Spawn");
        controls.PlaySpawnEffect();
        listener.ToggleInvincibility(listener.isInvincible);
        listener.OnPlayerDisconnected();
        controls.Bot.Pause(false);
        if (MyHud is { } hud) TakeControlAgain(hud);
        // bots, too, drop in from above before they walk
        if (controls.Walking.Enabled) listener.Run(EnablePlayerMovement(controls.Avatar.Data?.LengthOf("spawn") ?? 0));
    }

    void TakeControlAgain(MyPumbleWarsManager hud)
    {
        Character.Input?.Detects = true;
        hud.ReSetPowerUpButtonInfo(false);
        hud.EnableJoysitcks(true);
        controls.ShowSpawnHolders();
        controls.AttemptToDisableSpawnHolders(MatchRules.Of<ShooterRules>().Respawn.BodyStays);
        FollowMySelf();
        if (Player.GetMaxLives() == Player.GetNumberOfLives() + 1) IngameOnboardingManager.GetInstance().ShowMsg(INGAME_PROMT_MSG.FIRST_RESPAWN_AFTER_DEATH, 0);
        else if (Game.IsLive) SayLives();
    }

    IEnumerator EnablePlayerMovement(float delay)
    {
        controls.Walking.Forbidden = true;
        yield return Wait.Seconds(delay);
        controls.Walking.Forbidden = false;
        if (Character.Condition == CharacterCondition.Normal) Character.Animator?.Play("Idle");
    }

    /// <summary>He may have chosen another hero while he was out.</summary>
    void SetPlayerSkin()
    {
        if (Player.GetHeroId() == controls.PlayerConfigurator.PlayerConfig?.PlayerId) return;
        controls.isSkinApplied = false;
        controls.SetHeroStats();
        controls.PlayerController.SetPlayerComponents(Player!);
        if (controls.mainPlayer) PWGameManager.Instance?.SetLoadout(controls.PlayerController.loadout);
    }

    void SayLives()
    {
        int left = Player.GetNumberOfLives();
        string number = left == 1 ? QZ_UI_Screen_Strings.LAST : $"{left}", word = left == 1 ? QZ_UI_Screen_Strings.LIFE : QZ_UI_Screen_Strings.LIVES;
        PWConsoleMessageScript.Instance?.InitConsoleMessage($"<color=#FF0000>{number} {word}</color> {QZ_UI_Screen_Strings.REMAINING}",
            0.5f, 3, messagingLevel: MessagingLevel.LIVE_PLAYER);
    }

    /// <summary>Flash, number, sound and a small shake; the number is gold when it was my shot.</summary>
    void Hurt(int health, string by)
    {
        int amount = Health.Current - health;
        var shooter = Find(by);
        var at = controls.Node.WorldPosition;
        var way = shooter is not null && shooter.Node.WorldPosition != at ? Vector2.Normalize(at - shooter.Node.WorldPosition) : Vector2.UnitX;
        Health.Damage(amount, shooter?.Node, kFlicker, 0);
        bool isMyShot = shooter is { mainPlayer: true };
        var beside = at + new Vector2(way.X < 0 ? -kBeside : kBeside, 1.3f);
        if (isMyShot) Health.HitBar?.Show(amount, beside, sDealt, kDealt);
        else if (controls.mainPlayer) Health.HitBar?.Show(amount, beside, sMine);
        else if (!controls.IsInFog) Health.HitBar?.ShowQuietly(amount, beside, sTheirs);
        // shields and the like must not leave it different from what the room knows
        if (Health.Current != health) Health.Current = health;
    }

    Vector2 StartPlace => CTFSpawnPositionScript.Instance?.GetSpawnPos(Player) is { } tent
        ? MainGame.Scripts.Game.CircleOfDeath.Instance?.Shelter(tent) ?? StormHandler.Instance?.Shelter(tent) ?? tent
        : controls.Node.WorldPosition;

    void ShowSigns(bool shown)
    {
        controls.HealthBar.Shown = shown;
        controls.ShowPlayerName(shown);
        controls.SetCurrentPlayerIcon(shown);
        controls.PlayerController.MinimapPlayer(shown);
        controls.Weapon.ShowAmmo();
        listener.ShowPingIcon(shown);
        if (MyHud is not { } hud) return;
        controls.HideSpawnHolders();
        hud.ToggleAutoAimVision(shown && Game.ProfileManager.isAutoAimVisionEnabled);
    }

    void SetTouchable(bool on)
    {
        controls.Node.Get<Collider>()!.Enabled = on;
        Health.Node.Get<Collider>()!.Enabled = on;
    }

    static PWInputController? Find(string id) => Game.GetPWPlayerController(id)?.InputController;
}
