using System.Collections;
using Protocol.Rooms;

namespace Client;

/// <summary>Hits, knock-outs and returns of one character, as the room decides them.</summary>
sealed class Mortality(PWInputController controls, PWPlayerPositionListener listener)
{
    const float kBeside = 1.3f, kBodyLies = 3, kFlicker = 0.1f, kWhiteIn = 0.25f;
    const string kAssist = "assist";

    static readonly Color sMine = new(0.16f, 0.75f, 1), sTheirs = new(0.97f, 0.19f, 0.35f), sDealt = Color.Parse("#FFD23F")!.Value;

    bool isShow = true;
    int mReplays;
    string mLastShooter = "";

    public bool IsDisabled { get; private set; }
    public bool IsRespawning { get; private set; }

    static GameManager Game => GameManager.GetInstance();
    static State? Room => Game.GameData.State;

    Actor? Player => listener.Player;
    Health Health => controls.PlayerHealth;
    Character Character => controls.Character;

    /// <summary>Somebody's bullet met him. My own damage waits until I see the bullet arrive.</summary>
    public void ReceiveHit(BulletHitReceived hit)
    {
        mLastShooter = hit.kid;
        if (!Player.IsMe() || Killer(hit.kid) is not { } killer || killer.Player.IsBot()) return;
        if (killer.InputController.GetWeaponConfigurator() is { } weapon && killer.InputController.GetPositionListener() is { } shooter)
            listener.Run(ReplayHit(killer, weapon, shooter, hit.updatedHealth));
    }

    /// <summary>Brings the figure's health to what the room says.</summary>
    public void UpdatePlayerHealth()
    {
        if (Player.GetHealth() is not { } told || Player.GetPlayerStats() is null || told.health == Health.Current) return;
        if (told.UpdateReason == PlayerHealth.Type.Bullet && mReplays > 0 && told.health > 0) return;
        if (told.health < Health.Current && told.UpdateReason is PlayerHealth.Type.Bullet or PlayerHealth.Type.Storm or PlayerHealth.Type.Fire or PlayerHealth.Type.Grenade)
        {
            if (told.UpdateReason == PlayerHealth.Type.Storm && Player.IsMe()) QZ_MiniTasks.QZ_SoundManager.Instance.PlayAudioClip("Storm_Sting");
            Hurt(told.health, told.UpdateReason == PlayerHealth.Type.Bullet ? mLastShooter : "");
        }
        else if (told.UpdateReason is not (PlayerHealth.Type.Storm or PlayerHealth.Type.Fire or PlayerHealth.Type.Grenade))
            Health.Current = told.health;
    }

    public void ProcessPlayerDeath()
    {
        if (Player.GetPlayerStats() is not { isKilled: true } stats) return;
        bool isNew = !IsDisabled && Character.Condition != CharacterCondition.Dead;
        OnPlayerKilled();
        if (!isNew) return;
        SideKillPlayerInfoPopupScript.Instance?.ShowStatus(stats.killerId, Player!.Id, stats.assistPlayerId);
        var me = Room.MyPlayer();
        if (stats.killerId.Length == 0 || !isShow || me is null || me.IsSpectator()) return;
        bool isMine = stats.killerId == me.Id, isAssist = stats.assistPlayerId.Split(',').Contains(me.Id);
        if (!isMine && !isAssist) return;
        isShow = false;
        controls.StartPointCollectAnim(stats, isAssist);
        var data = new PopUp.Data(1);
        data.Add(kAssist, isAssist);
        UIManager.Instance.QueuePush(ScreenId.PumbleWarTargetKilledID, data);
    }

    public void OnPlayerKilled()
    {
        if (IsDisabled || Character.Condition == CharacterCondition.Dead) return;
        if (Player.IsMe())
        {
            MyPumbleWarsManager.Instance?.EnableJoysitcks(false);
            if (Character.Input is { } input) input.Detects = false;
        }
        controls.Bot.Pause(true);
        controls.PowerUps.End();
        controls.PlayerWeapon.ShootStop();
        Character.Condition = CharacterCondition.Dead;
        controls.Walking.Reset();
        Health.Current = 0;
        SetTouchable(false);
        controls.HealthBar.Shown = false;
        if (controls.AmmoBar is { } ammo) ammo.Shown = false;
        controls.ShowPlayerName(false);
        if (controls.TeamRing is { } ring) ring.Node.Active = false;
        Character.Animator?.Set("IsAlive", false);
        Character.Animator?.Trigger("Death");
        if (Health.DeathFeedbacks.IsAlive()) Health.DeathFeedbacks.Play(controls.Node.WorldPosition + new Vector2(0, 1));
        listener.Run(AttemptToDisablePlayer(kBodyLies));
    }

    public IEnumerator AttemptToDisablePlayer(float delay)
    {
        if (IsDisabled) yield break;
        yield return Wait.Seconds(delay);
        DisablePlayer();
    }

    public IEnumerator AttemptToRespawnPlayer()
    {
        if (!IsDisabled) yield return AttemptToDisablePlayer(0.2f);
        listener.UpdatePlayer();
        if (IsRespawning || Player is null || Player.IsSpectator() || (Game.IsLive && Player.GetNumberOfLives() < 1)) yield break;
        IsRespawning = true;
        OnPlayerRespawn();
        isShow = true;
    }

    public void Shield(bool on)
    {
        Health.Immune = on;
        controls.Avatar.Alpha = on ? 0.65f : 1;
    }

    /// <summary>My lives are used up: the figure becomes a ghost that nobody touches.</summary>
    public void BecomeGhost()
    {
        PWConsoleMessageScript.Instance?.InitConsoleMessage(QZ_UI_Screen_Strings.OUT_OF_LIVES, 0.5f, 5, messagingLevel: MessagingLevel.ALL);
        Game.GameObjectData.PWSpectatorCharacter = Character;
        SetTouchable(false);
        Layering.Set(controls.Node, "Ghost");
        Health.Node.Active = false;
        controls.PlayerWeapon.Permitted = false;
        controls.HealthBar.Shown = false;
        controls.Avatar.Wear("ghost");
        (controls.Avatar.SortLayer, controls.Avatar.Alpha) = ("Above", 0.8f);
        ShowFigure(true);
        controls.Node.Add<PumbleWarSpectatorScript>().Avatar = controls.Avatar;
        Character.Condition = CharacterCondition.Normal;
        controls.Facing.Mode = FacingMode.Movement;
        if (Character.Input is { } input) input.Detects = true;
        controls.Node.Get<FogOfWarCoreVision>()?.ResetAfterMeKill();
        PWGameManager.Instance?.StartCameraFollowForMyPlayer();
        PumbleWarSpectatorUI.Instance?.ShowUI();
    }

    void DisablePlayer()
    {
        if (IsDisabled) return;
        ShowFigure(false);
        listener.ShowPingIcon(false);
        // the camera stays with my killer until I am back
        listener.Place(StartPlace);
        IsDisabled = true;
    }

    void OnPlayerRespawn()
    {
        if (!IsRespawning) return;
        bool mine = Player.IsMe();
        if (mine && Player.GetMaxLives() == Player.GetNumberOfLives() + 1) IngameOnboardingManager.GetInstance().ShowMsg(INGAME_PROMT_MSG.FIRST_RESPAWN_AFTER_DEATH, 0);
        controls.Character.Reset();
        Character.Condition = CharacterCondition.Normal;
        listener.Place(StartPlace);
        Health.Maximum = Math.Max(1, controls.PlayerConfigurator.PlayerConfig?.MaxHealth ?? Health.Maximum);
        Health.Current = Player.GetHealth()?.health is > 0 and var told ? told : Health.Maximum;
        SetTouchable(true);
        ShowFigure(true);
        controls.HealthBar.Shown = true;
        controls.ShowPlayerName(true);
        if (controls.TeamRing is { } ring) ring.Node.Active = true;
        controls.StopPointCollectAnim();
        controls.Weapon.ShowAmmo();
        Character.Animator?.Set("IsAlive", true);
        Character.Animator?.Play("Spawn");
        controls.PlaySpawnEffect();
        listener.ToggleInvincibility(listener.isInvincible);
        if (mine)
        {
            if (Character.Input is { } input) input.Detects = true;
            MyPumbleWarsManager.Instance?.EnableJoysitcks(true);
            PWGameManager.Instance?.StartCameraFollowForMyPlayer();
            if (Game.IsLive) SayLives();
        }
        if (Game.IsSwapHero) SwapHero();
        controls.Bot.Pause(false);
        (IsRespawning, IsDisabled) = (false, false);
    }

    /// <summary>He may have chosen another hero while he was out.</summary>
    void SwapHero()
    {
        if (Player.GetHeroId() == controls.PlayerConfigurator.PlayerConfig?.PlayerId) return;
        controls.isSkinApplied = false;
        controls.SetHeroStats();
        controls.InitHealthAfterSwapChara();
    }

    void SayLives()
    {
        int left = Player.GetNumberOfLives();
        string number = left == 1 ? QZ_UI_Screen_Strings.LAST : $"{left}", word = left == 1 ? QZ_UI_Screen_Strings.LIFE : QZ_UI_Screen_Strings.LIVES;
        PWConsoleMessageScript.Instance?.InitConsoleMessage($"<color=#FF0000>{number} {word}</color> {QZ_UI_Screen_Strings.REMAINING}", 0.5f, 3, messagingLevel: MessagingLevel.LIVE_PLAYER);
    }

    /// <summary>Fires the killer's bullet once more at where I am now, and hurts when it is here.</summary>
    IEnumerator ReplayHit(PWPlayerController killer, WeaponConfigurator weapon, PWPlayerPositionListener shooter, int health)
    {
        mReplays++;
        var from = killer.Node.WorldPosition;
        var (aim, time) = LeadingAim.Get(controls.Node.WorldPosition, from, controls.Walking.Velocity, weapon.BulletSpeed * 1.15f * 0.1f);
        // his real shot is on its way already: only a late one is drawn again
        if (!killer.InputController.Weapon.IsWeaponUse() && !killer.Player.IsDown() && aim != Vector2.Zero) shooter.FireBullet(Vector2.Normalize(aim));
        yield return Wait.Seconds(MathF.Min(time, kWhiteIn));
        mReplays--;
        int wanted = Math.Min(health, Player.GetHealth()?.health ?? health);
        if (wanted < Health.Current && Character.Condition != CharacterCondition.Dead) Hurt(wanted, killer.Player?.Id ?? "");
    }

    /// <summary>Flash, number, sound and a small shake; the number is gold when it was my shot.</summary>
    void Hurt(int health, string by)
    {
        int amount = Health.Current - health;
        var from = Killer(by)?.Node.WorldPosition;
        var way = from is { } place && place != controls.Node.WorldPosition ? Vector2.Normalize(controls.Node.WorldPosition - place) : Vector2.UnitX;
        Health.Damage(amount, Killer(by)?.Node, kFlicker, 0, way);
        if (Health.HitBar is { } numbers)
            numbers.Show(amount, controls.Node.WorldPosition + new Vector2(way.X < 0 ? -kBeside : kBeside, 1.3f), by.Length > 0 && by == Room.MyPlayer()?.Id ? sDealt : Player.IsMe() ? sMine : sTheirs);
        // shields and the like must not leave it different from what the room knows
        if (Health.Current != health) Health.Current = health;
    }

    Vector2 StartPlace => CTFSpawnPositionScript.Instance?.GetSpawnPos(Player) ?? controls.Node.WorldPosition;

    void ShowFigure(bool shown) => controls.Avatar.Node.Active = shown;

    void SetTouchable(bool on)
    {
        foreach (var collider in controls.Node.GetAllBelow<Collider>(inactive: true)) collider.Enabled = on;
    }

    static PWPlayerController? Killer(string id) => Game.GameObjectData.PWPlayerDict.GetValueOrDefault(id) as PWPlayerController;
}
