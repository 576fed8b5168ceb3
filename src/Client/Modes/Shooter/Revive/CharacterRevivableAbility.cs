using System.Collections;
using Protocol.Rooms;
using Acs = Protocol.Rooms.Acs;

namespace Client;

/// <summary>Goes down before he is out, crawls, and gets up when a friend has helped. It only shows what the room says.</summary>
public sealed class CharacterRevivableAbility : Ability
{
    const float kGetsUp = 1, kThanksFor = 4;

    [Field] ReviveZone reviveZone = null!;
    [Field] Bar reviveProgressBar = null!;
    [Field] Node downStatus = null!;
    [Field] Label mTimeOnGround = null!;
    [Field] Feedbacks? DownFeedback;
    [Field] Feedbacks? InvincibleFeedback;
    PWInputController mControls = null!;
    float downSpeed = 2;
    Acs.Timer? reviveTimer, invincibleTimer;
    bool isDown, isReviveComplete, isInvinciblityFeedbackActive, mCanGoDown;

    /// <summary>What called his friends, until he is up or out.</summary>
    string? mCall;

    /// <summary>How fast he crawls.</summary>
    public float DownSpeed { set => downSpeed = value; }

    static GameManager Game => GameManager.GetInstance();
    Actor? player => Game.GameData.State.GetActorPlayer(Character.PlayerId);
    bool isLocalPlayer => mControls.mainPlayer;
    bool isReviving => reviveTimer is not null;
    bool isInvincible => invincibleTimer is not null;
    bool isSquadPlayer => !isLocalPlayer && player.IsInMySquad();

    public override void Initialization()
    {
        mControls = Character.Node.Get<PWInputController>()!;
        mCanGoDown = !mControls.IsOffline && Game.IsBRGameMode();
        SetupHealth();
    }

    public override void ProcessAbility()
    {
        if (!mCanGoDown) return;
        // also who has left the room while he lay there
        if (Character.Condition == CharacterCondition.Dead)
        {
            if (isDown || isReviveComplete) ResetAbility();
            return;
        }
        if (player is not { } actor) return;
        (reviveTimer, invincibleTimer) = (actor.GetTimer(Ids.PLAYER_REVIVE_TIMER), actor.GetTimer(Ids.INVINCIBLE_TIMER));
        mTimeOnGround.Text = actor.TimeOnGround();
        if (!actor.IsDown()) GetUp();
        else if (isReviving) BeHelped();
        else GoDown();
        ShowInvincibility();
    }

    public override void UpdateAnimator()
    {
        if (!mCanGoDown) return;
        Character.Animator?.Set("Down", Character.Condition is CharacterCondition.Down or CharacterCondition.Revive);
        Character.Animator?.Set("Revive", isReviveComplete);
    }

    public override void ResetAbility()
    {
        if (!isDown && !isReviveComplete) return;
        isDown = false;
        isReviveComplete = false;
        invincibleTimer = null;
        StopLying();
        ShowInvincibility();
        ToggleThanksButtonPrompt(false);
        ResetMovement();
        if (isLocalPlayer) MyPumbleWarsManager.Instance?.ToggleAimVision(Game.ProfileManager.isAimVisionEnabled);
    }

    /// <summary>He may have gone down before his figure was built.</summary>
    public void SetupHealth()
    {
        if (player.GetHealth() is { } health) UpdateHealth(health);
    }

    /// <summary>Going down and getting up give health; hits while he is down take it.</summary>
    public void UpdateHealth(PlayerHealth health)
    {
        if (health.UpdateReason is not (PlayerHealth.Type.Down or PlayerHealth.Type.Revive) || Character.Condition == CharacterCondition.Dead) return;
        if (health.health > mControls.PlayerHealth.Current || health.UpdateReason == PlayerHealth.Type.Revive) mControls.PlayerHealth.Current = health.health;
        else if (health.health < mControls.PlayerHealth.Current) mControls.GetPositionListener()?.Hurt(health.health);
    }

    public void ToggleAimAndShoot(bool on)
    {
        if (!isLocalPlayer || MyPumbleWarsManager.Instance is not { } hud) return;
        hud.EnableAimAndShootJoysitcks(on);
        hud.ToggleAimVision(on && Game.ProfileManager.isAimVisionEnabled);
        hud.ToggleAutoAimVision(on && Game.ProfileManager.isAutoAimVisionEnabled);
    }

    public void ToggleAskForHelpButtonPrompt(bool show) => TogglePrompt(ScreenId.AskForHelpPromptID, show);

    public void ToggleThanksButtonPrompt(bool show) => TogglePrompt(ScreenId.SayThanksPromptID, show);

    public void ToggleDownStatusVisibility(bool show) => downStatus.Active = show;

    public void ShowReviveProgress(Acs.Timer? timer)
    {
        reviveProgressBar.Shown = timer is { IsRunning: true };
        if (reviveProgressBar.Shown) reviveProgressBar.Value = 1 - (float)timer!.TimeLeft / timer.TimeFull;
    }

    public void ModifyMovement()
    {
        mControls.PlayerWeapon.ShootStop();
        mControls.PlayerWeapon.Permitted = false;
        mControls.Walking.SpeedMultiplier = downSpeed / MathF.Max(downSpeed, mControls.Walking.Speed);
        mControls.Facing.Mode = FacingMode.Movement;
    }

    public void ResetMovement()
    {
        (mControls.PlayerWeapon.Permitted, mControls.Walking.Forbidden) = (true, false);
        (mControls.Walking.SpeedMultiplier, mControls.Facing.Mode) = (1, FacingMode.Both);
    }

    /// <summary>Enemies get a ring too where their squad is played on this client; I don't see it.</summary>
    public void AttemptToActivateReviveZone()
    {
        reviveZone.SetVictimId(Character.PlayerId);
        reviveZone.EnableZone();
    }

    public void DisableReviveZone() => reviveZone.DisableZone();

    public void ShowDownConsoleMessage()
    {
        mCall = $"{Label.Escape((player.Avatar()?.DisplayName ?? "").ToUpperInvariant())} {QZ_UI_Screen_Strings.DOWN_MESSAGE}";
        PWConsoleMessageScript.Instance?.InitReviveMessage(mCall, 0, 5, MessagingLevel.LIVE_PLAYER);
    }

    protected override void OnEnabled() => EventManager.AddEventListener<ActorCompUpdatedEventArgs>(OnActorCompUpdated);

    /// <summary>The match may end while I lie there.</summary>
    protected override void OnDisabled()
    {
        EventManager.RemoveEventListener<ActorCompUpdatedEventArgs>(OnActorCompUpdated);
        if (isDown) ToggleAskForHelpButtonPrompt(false);
        if (isReviveComplete) ToggleThanksButtonPrompt(false);
    }

    void OnActorCompUpdated(ActorCompUpdatedEventArgs e)
    {
        if (mCanGoDown && e.CompUpdated.Data is PlayerHealth health && e.actorId == Character.PlayerId) UpdateHealth(health);
    }

    /// <summary>Also when who helped him has walked off.</summary>
    void GoDown()
    {
        if (Character.Condition == CharacterCondition.Down) return;
        if (!isDown) CallForHelp();
        Lie(CharacterCondition.Down);
        StartFeedback?.Stop();
        DownFeedback?.Play();
        ShowReviveProgress(null);
        ToggleAskForHelpButtonPrompt(true);
        ToggleDownStatusVisibility(isLocalPlayer || isSquadPlayer);
        AttemptToActivateReviveZone();
    }

    /// <summary>Whoever lies there himself can help nobody.</summary>
    void CallForHelp()
    {
        if (isLocalPlayer) PWConsoleMessageScript.Instance?.HideReviveMessage();
        else if (isSquadPlayer && !Game.GameData.State.MyPlayer().IsDown()) ShowDownConsoleMessage();
    }

    void BeHelped()
    {
        ShowReviveProgress(reviveTimer);
        if (Character.Condition == CharacterCondition.Revive) return;
        Lie(CharacterCondition.Revive);
        ToggleDownStatusVisibility(false);
        ToggleAskForHelpButtonPrompt(false);
        DownFeedback?.Stop();
        StartFeedback?.Play();
        reviveZone.Close();
    }

    void Lie(CharacterCondition condition)
    {
        isDown = true;
        isReviveComplete = false;
        Character.Condition = condition;
        ToggleThanksButtonPrompt(false);
        ModifyMovement();
        ToggleAimAndShoot(false);
    }

    void GetUp()
    {
        if (!isDown) return;
        isDown = false;
        isReviveComplete = true;
        Character.Condition = CharacterCondition.Normal;
        StopLying();
        StopFeedback?.Play();
        Run(StandAgain());
    }

    IEnumerator StandAgain()
    {
        mControls.Walking.Forbidden = true;
        yield return Wait.Seconds(kGetsUp);
        mControls.Walking.Forbidden = false;
        if (isDown) yield break;
        ResetMovement();
        if (!isReviveComplete) yield break;
        ToggleAimAndShoot(true);
        ToggleThanksButtonPrompt(true);
        yield return Wait.Seconds(kThanksFor);
        ToggleThanksButtonPrompt(false);
    }

    void StopLying()
    {
        if (mCall is not null) PWConsoleMessageScript.Instance?.EndReviveMessage(mCall);
        mCall = null;
        DownFeedback?.Stop();
        StartFeedback?.Stop();
        ToggleDownStatusVisibility(false);
        ToggleAskForHelpButtonPrompt(false);
        ShowReviveProgress(null);
        DisableReviveZone();
    }

    void ShowInvincibility()
    {
        if (isInvincible == isInvinciblityFeedbackActive) return;
        isInvinciblityFeedbackActive = isInvincible;
        if (isInvincible) InvincibleFeedback?.Play();
        else InvincibleFeedback?.Stop();
    }

    void TogglePrompt(PopUp.Id screen, bool show)
    {
        if (isLocalPlayer) RevivePrompts.Toggle(screen, show);
    }
}
