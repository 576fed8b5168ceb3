using System.Collections;
using Protocol.Rooms;
using Acs = Protocol.Rooms.Acs;

namespace Client;

/// <summary>Shows a battle royale character that is down and can only crawl. The server decides when it goes down, is revived or loses a life.</summary>
public sealed class CharacterRevivableAbility : Ability
{
    const float kGetUpTime = 1, kThanksTime = 4;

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

    /// <summary>The message that tells the local player that this squad mate is down; null if there is none.</summary>
    string? mDownMessage;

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
        // Must come before the actor is looked up: a player who has left the room while down no longer has one.
        if (Character.Condition == CharacterCondition.Dead)
        {
            ResetAbility();
            return;
        }
        if (player is not { } actor) return;
        reviveTimer = actor.GetTimer(Ids.PLAYER_REVIVE_TIMER);
        invincibleTimer = actor.GetTimer(Ids.INVINCIBLE_TIMER);
        mTimeOnGround.Text = actor.TimeOnGround();
        if (!actor.IsDown()) GetUp();
        else if (isReviving) BeRevived();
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

    /// <summary>Takes the health from the room. The player may have gone down before the character was created.</summary>
    public void SetupHealth()
    {
        if (player.GetHealth() is { } health) UpdateHealth(health);
    }

    /// <summary>Applies the health that the room sets when the character goes down or is revived. Other changes are ignored.</summary>
    public void UpdateHealth(PlayerHealth health)
    {
        if (Character.Condition == CharacterCondition.Dead) return;
        switch (health.UpdateReason)
        {
            case PlayerHealth.Type.Revive:
            case PlayerHealth.Type.Down when health.health > mControls.PlayerHealth.Current:
                mControls.PlayerHealth.Current = health.health;
                break;
            // The room sends the last hit and the new health as one change, so the character still has to show the hit.
            case PlayerHealth.Type.Down when health.health < mControls.PlayerHealth.Current:
                mControls.GetPositionListener()?.LowerHealthTo(health.health);
                break;
        }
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

    /// <summary>Lets the character crawl, and keeps it from shooting.</summary>
    public void ModifyMovement()
    {
        mControls.PlayerWeapon.ShootStop();
        mControls.PlayerWeapon.Permitted = false;
        // Characters who are slower than the crawling speed keep their own.
        mControls.Walking.SpeedMultiplier = downSpeed / MathF.Max(downSpeed, mControls.Walking.Speed);
        mControls.Facing.Mode = FacingMode.Movement;
    }

    public void ResetMovement()
    {
        mControls.PlayerWeapon.Permitted = true;
        mControls.Walking.Forbidden = false;
        mControls.Walking.SpeedMultiplier = 1;
        mControls.Facing.Mode = FacingMode.Both;
    }

    /// <summary>
    /// Enables the zone in which squad mates can revive the player. Enemies get a zone, too, since bots of their squad may run on this client.
    /// </summary>
    public void AttemptToActivateReviveZone()
    {
        reviveZone.SetVictimId(Character.PlayerId);
        reviveZone.EnableZone();
    }

    public void DisableReviveZone() => reviveZone.DisableZone();

    public void ShowDownConsoleMessage()
    {
        mDownMessage = $"{Label.Escape((player.Avatar()?.DisplayName ?? "").ToUpperInvariant())} {QZ_UI_Screen_Strings.DOWN_MESSAGE}";
        PWConsoleMessageScript.Instance?.InitReviveMessage(mDownMessage, showDelay: 0, hideDelay: 5, MessagingLevel.LIVE_PLAYER);
    }

    protected override void OnEnabled() => EventManager.AddEventListener<ActorCompUpdatedEventArgs>(OnActorCompUpdated);

    /// <summary>Closes the prompts. The match may end while they are open.</summary>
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

    /// <summary>Shows that the player is down. Does so again if a helper has broken off the revival.</summary>
    void GoDown()
    {
        if (Character.Condition == CharacterCondition.Down) return;
        if (!isDown) CallForHelp();
        LieDown(CharacterCondition.Down);
        StartFeedback?.Stop(); // of a revival that was broken off
        DownFeedback?.Play();
        ShowReviveProgress(timer: null);
        ToggleAskForHelpButtonPrompt(true);
        ToggleDownStatusVisibility(isLocalPlayer || isSquadPlayer);
        AttemptToActivateReviveZone();
    }

    /// <summary>Tells the local player that a squad mate is down. No such message is shown while the local player is down, too.</summary>
    void CallForHelp()
    {
        if (isLocalPlayer) PWConsoleMessageScript.Instance?.HideReviveMessage();
        else if (isSquadPlayer && !Game.GameData.State.MyPlayer().IsDown()) ShowDownConsoleMessage();
    }

    void BeRevived()
    {
        ShowReviveProgress(reviveTimer);
        if (Character.Condition == CharacterCondition.Revive) return;
        LieDown(CharacterCondition.Revive);
        ToggleDownStatusVisibility(false);
        ToggleAskForHelpButtonPrompt(false);
        DownFeedback?.Stop();
        StartFeedback?.Play();
        // Unlike DisableReviveZone, this leaves the ring visible.
        reviveZone.Close();
    }

    void LieDown(CharacterCondition condition)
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
        yield return Wait.Seconds(kGetUpTime);
        mControls.Walking.Forbidden = false;
        bool isDownAgain = isDown;
        if (isDownAgain) yield break;
        ResetMovement();
        // GetUp has set the flag. If the character was knocked out since, ResetAbility has cleared it.
        bool isKnockedOut = !isReviveComplete;
        if (isKnockedOut) yield break;
        ToggleAimAndShoot(true);
        ToggleThanksButtonPrompt(true);
        yield return Wait.Seconds(kThanksTime);
        ToggleThanksButtonPrompt(false);
    }

    void StopLying()
    {
        if (mDownMessage is not null) PWConsoleMessageScript.Instance?.EndReviveMessage(mDownMessage);
        mDownMessage = null;
        DownFeedback?.Stop();
        StartFeedback?.Stop();
        ToggleDownStatusVisibility(false);
        ToggleAskForHelpButtonPrompt(false);
        ShowReviveProgress(timer: null);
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
