/*
 * Keeps one button in step with one PowerUpSlot, which owns the count, the state and both timers.
 * On enabling, a coroutine shows the empty look, waits until the slot is found, draws its present
 * state and only then subscribes to its events. A tap or key press goes through Activate to the
 * slot, whose events bring back the changes: DisableButton while the power-up works, then
 * CoolDownStarted, a new number each second, and EnableButton. Subclasses supply the slot and may
 * refuse a use or explain it.
 */
using System.Collections;
using Client;

namespace PowerUpSlotSystem;

/// <summary>The button for a power-up slot in battle royale: shows the number of power-ups, the time left of the active one, and the cooldown.</summary>
public abstract class PowerUpSlotButton : Component
{
    const float kTipTime = 4, kTipFadeTime = 0.3f, kEmptyAlpha = 0.55f, kNeededScale = 1.5f;

    static readonly Color sNeededColor = Color.Parse("#FF2D55")!.Value;

    /// <summary>
    /// Shared by the slot buttons: the last one that showed a message. It may have been destroyed
    /// since, so it is checked with IsAlive before use.
    /// </summary>
    static PowerUpSlotButton? sShownTip;

    [Field] Button _button = null!;
    [Field] Node powerUpImage = null!;
    [Field] Node powerUpImageDisabled = null!;
    [Field] Label currentCount = null!;
    [Field] Node counterDisplay = null!;
    [Field] Label coolDownCounterText = null!;
    [Field] Image activationFiller = null!;
    [Field] FadeGroup canvasGroup = null!;
    [Field] Image selectionFX = null!;
    [Field] Color fxColor = Color.White;
    [Field] FadeGroup? tutorialPanel;
    [Field] Label? tutorialMessage;
    [Field] PowerUpCollectScript? _powerUpCollect;
    [Field] string mKey = "";
    protected PowerUpSlot? powerUpSlot;

    /// <summary>Parent of the button's images and its count.</summary>
    protected Node Look => canvasGroup.Node;

    protected static PWInputController? Mine => MyPumbleWarsManager.Instance?.MainPlayerInputController;
    protected static ProfileManager Profile => GameManager.GetInstance().ProfileManager;

    protected abstract PowerUpSlot? SlotOf(PWInputController controls);

    /// <summary>True while the player should use the power-up: the button then glows in another colour.</summary>
    protected virtual bool IsNeeded => false;

    /// <summary>True once the power-up has been explained on this computer, or if it needs no explanation.</summary>
    protected virtual bool IsTipShown { get => true; set { } }

    public virtual void Activate()
    {
        // An empty, active or cooling slot ignores the tap silently; a prompt appears only when
        // CanActivate refuses a power-up that was ready.
        if (powerUpSlot is not { IsReady: true } || Mine is not { Character.Condition: CharacterCondition.Normal }) return;
        if (CanActivate()) powerUpSlot.Activate();
        else ShowPromptForNotActivation();
    }

    public void UpdateStackCountDisplay(int count)
    {
        // The number changes even while the slot is active or cooling; the images then wait for
        // EnableButton.
        currentCount.Text = $"{count}";
        // The last power-up stays visible while it is active.
        if (powerUpSlot is { IsReady: true }) UpdateVisuals(count);
    }

    public void UpdateVisuals(int count)
    {
        if (count < 1)
        {
            ShowDisabledVisuals();
            return;
        }
        ShowEnabledVisuals();
        ShowTutorialMessage();
    }

    public void UpdateCoolDownTimerText(float seconds)
    {
        // Rounds up, so that 1.5 seconds read 2 and a number remains until the time is over; at 0
        // the text is empty.
        int whole = (int)MathF.Ceiling(seconds);
        coolDownCounterText.Text = whole < 1 ? "" : $"{whole}";
    }

    public void UpdateActivationFiller(float share) => activationFiller.Fill = MathF.Max(0, share);

    public void CoolDownStarted()
    {
        powerUpImage.Active = activationFiller.Node.Active = false;
        coolDownCounterText.Node.Active = true;
        ToggleSelectionFX(false);
        // The first progress event comes only a second after the start, so the time is written
        // here at once. After re-enabling during a cooldown, it is the time left.
        OnCoolDownProgressed(powerUpSlot!.CoolDownTimer.TimeLeft);
    }

    /// <summary>Lets a new power-up fly from the player into the slot.</summary>
    public void ShowAddedFX()
    {
        canvasGroup.Node.Punch(new(0.25f, 0.25f), time: 0.4f);
        _powerUpCollect?.Show(powerUpSlot?.Id ?? "");
        _powerUpCollect?.PlayTokenCollectionAnimation(Rect.Box.Center, _powerUpCollect.ResetUI);
    }

    public void ToggleSelectionFX(bool on)
    {
        selectionFX.Color = fxColor;
        selectionFX.Node.Active = on;
    }

    protected virtual void Init()
    {
        if (!GameManager.GetInstance().IsBRGameMode()) Node.Destroy();
    }

    protected virtual bool CanActivate() => true;

    protected virtual void ShowPromptForNotActivation() { }

    protected virtual IEnumerator SetUpPowerUpSlot()
    {
        // An override has to wait for the slot too, as AttemptToGetPowerUpSlot then uses
        // powerUpSlot without a null check.
        yield return Wait.Until(TryFindSlot);
    }

    bool TryFindSlot()
    {
        powerUpSlot = Mine is { } mine ? SlotOf(mine) : null;
        return powerUpSlot is not null;
    }

    protected virtual void ShowTutorialMessage()
    {
        if (!IsTipShown && EventTips.EquipMessage(powerUpSlot!.Id) is { Length: > 0 } tip) Say(tip);
    }

    /// <summary>Shows a message in the bubble over the slot.</summary>
    protected void Say(string term)
    {
        if (tutorialPanel is null || tutorialMessage is null) return;
        // The bubbles of neighbouring slots overlap.
        if (sShownTip != this && sShownTip.IsAlive()) sShownTip.HideTip();
        sShownTip = this;
        tutorialMessage.Text = ScriptLocalization.Get(term);
        tutorialPanel.FadeTo(1, kTipFadeTime);
        // Restarts the time when a message replaces another in the same bubble; the older call
        // would otherwise hide it early.
        Unschedule(DisableTutorialMessage);
        Schedule(DisableTutorialMessage, kTipTime);
    }

    protected virtual void EnableButton()
    {
        // The count may be 0 after the last use: the button then looks empty though it is enabled,
        // and Activate ignores taps.
        UpdateVisuals(powerUpSlot!.CurrentCount);
        _button.Enabled = true;
        coolDownCounterText.Node.Active = activationFiller.Node.Active = false;
    }

    protected virtual void DisableButton()
    {
        _button.Enabled = false;
        activationFiller.Node.Active = true;
        ToggleSelectionFX(false);
        // The filler runs over the full duration in seconds, 5000 ms giving 5, independently of
        // the timer's one-second ticks, so it shrinks smoothly.
        Tween.Value(this, from: 1, to: 0, powerUpSlot!.PowerUpTimer.TimeFull / 1000f, UpdateActivationFiller).With(Ease.Linear);
    }

    protected virtual void ShowEnabledVisuals() => ShowVisuals(isFilled: true);

    protected virtual void ShowDisabledVisuals() => ShowVisuals(isFilled: false);

    protected override void OnFirstFrame() => Init();

    protected override void OnEnabled() => Run(AttemptToGetPowerUpSlot());

    protected override void OnDisabled() => Listen(on: false);

    protected override void OnFrame()
    {
        // The key bypasses _button.Enabled, so the checks in Activate are what stop it during use
        // and cooldown.
        if (mKey.Length > 0 && GameKeys.WentDown(mKey)) Activate();
        if (powerUpSlot is not { IsReady: true }) return;
        selectionFX.Color = IsNeeded ? sNeededColor : fxColor;
        selectionFX.Node.Scale = new(IsNeeded ? kNeededScale : 1);
    }

    IEnumerator AttemptToGetPowerUpSlot()
    {
        ShowDisabledVisuals();
        yield return SetUpPowerUpSlot();
        currentCount.Text = $"{powerUpSlot!.CurrentCount}";
        // A slot that is already active gets neither call: the button keeps the empty look until
        // the cooldown starts and its handler reacts.
        if (powerUpSlot.IsInCoolDown) CoolDownStarted();
        else if (!powerUpSlot.IsActive) EnableButton();
        Listen(on: true);
    }

    void Listen(bool on)
    {
        if (powerUpSlot is not { } slot) return;
        // The handlers are removed in both cases, so that none is registered twice.
        _button.Tapped -= Activate;
        slot.OnCurrentCountUpdated -= UpdateStackCountDisplay;
        slot.OnAddedToSlot -= ShowAddedFX;
        slot.PowerUpTimer.OnStarted -= DisableButton;
        slot.CoolDownTimer.OnStarted -= CoolDownStarted;
        slot.CoolDownTimer.OnProgressed -= OnCoolDownProgressed;
        slot.CoolDownTimer.OnEnded -= EnableButton;
        if (!on) return;
        _button.Tapped += Activate;
        slot.OnCurrentCountUpdated += UpdateStackCountDisplay;
        slot.OnAddedToSlot += ShowAddedFX;
        slot.PowerUpTimer.OnStarted += DisableButton;
        slot.CoolDownTimer.OnStarted += CoolDownStarted;
        slot.CoolDownTimer.OnProgressed += OnCoolDownProgressed;
        slot.CoolDownTimer.OnEnded += EnableButton;
    }

    void OnCoolDownProgressed(int milliseconds) => UpdateCoolDownTimerText(milliseconds / 1000f);

    void ShowVisuals(bool isFilled)
    {
        powerUpImage.Active = isFilled;
        powerUpImageDisabled.Active = !isFilled;
        counterDisplay.Active = isFilled;
        canvasGroup.Alpha = isFilled ? 1 : kEmptyAlpha;
        ToggleSelectionFX(isFilled);
    }

    void DisableTutorialMessage()
    {
        // Reached only when the bubble has stayed for kTipTime. A tip that another button hides
        // earlier is not marked as shown, and so can come again.
        IsTipShown = true;
        HideTip();
    }

    void HideTip()
    {
        Unschedule(DisableTutorialMessage);
        // The panel is not null here, because Say sets sShownTip and schedules the hiding only
        // after its own check.
        tutorialPanel!.FadeTo(0, kTipFadeTime);
    }
}
