using Client;
using Protocol.Rooms;

namespace PowerUpSlotSystem;

/// <summary>One pocket of a royale on the screen: how many lie in it, how long one works, how long until the next.</summary>
public abstract class PowerUpSlotButton : Component
{
    const float kTipStays = 4;

    [Field] Button mButton = null!;
    [Field] Node powerUpImage = null!;
    [Field] Label currentCount = null!;
    [Field] Label coolDownCounterText = null!;
    [Field] Image activationFiller = null!;
    [Field] FadeGroup canvasGroup = null!;
    [Field] FadeGroup? tutorialPanel;
    [Field] Label? tutorialMessage;
    [Field] string mKey = "";

    protected PowerUpSlot? powerUpSlot;
    int mShown = -1;

    protected static PWInputController? Mine => MyPumbleWarsManager.Instance?.MainPlayerInputController;

    protected abstract PowerUpSlot? Find(RoyalePockets pockets);
    protected virtual bool CanActivate() => true;
    protected virtual void ShowPromptForNotActivation() { }
    protected virtual bool IsTipShown { get => true; set { } }

    public virtual void Activate()
    {
        if (powerUpSlot is not { IsActive: false, IsInCoolDown: false, IsSlotEmpty: false } || Mine is not { Character.Condition: not CharacterCondition.Dead }) return;
        if (CanActivate()) powerUpSlot.Activate();
        else ShowPromptForNotActivation();
    }

    protected override void OnFirstFrame()
    {
        if (!GameManager.GetInstance().IsBRGameMode())
        {
            Node.Destroy();
            return;
        }
        mButton.Tapped += Activate;
        if (tutorialPanel is not null) tutorialPanel.Alpha = 0;
    }

    protected override void OnFrame()
    {
        if (powerUpSlot is null)
        {
            if (Mine?.Slots is not { } pockets || Find(pockets) is not { } slot) return;
            powerUpSlot = slot;
            slot.OnAddedToSlot += () => Node.Punch(new(0.25f, 0.25f), 0.4f);
        }
        if (mKey.Length > 0 && Keys.WentDown(mKey)) Activate();
        ShowCount(powerUpSlot);
        activationFiller.Fill = powerUpSlot.IsActive && powerUpSlot.PowerUpTimer.TimeFull > 0 ? (float)powerUpSlot.PowerUpTimer.TimeLeft / powerUpSlot.PowerUpTimer.TimeFull : 0;
        string wait = powerUpSlot.IsInCoolDown ? $"{(powerUpSlot.CoolDownTimer.TimeLeft + 999) / 1000}" : "";
        if (coolDownCounterText.Text == wait) return;
        coolDownCounterText.Text = wait;
        powerUpImage.Active = wait.Length == 0;
    }

    void ShowCount(PowerUpSlot slot)
    {
        // the last one stays in sight while it works
        float alpha = slot.IsSlotEmpty && !slot.IsActive && !slot.IsInCoolDown ? 0.5f : 1;
        if (canvasGroup.Alpha != alpha) canvasGroup.Alpha = alpha;
        if (slot.CurrentCount == mShown) return;
        mShown = slot.CurrentCount;
        currentCount.Text = $"{mShown}";
        if (mShown > 0) ShowTutorialMessage(slot.Id);
    }

    void ShowTutorialMessage(string type)
    {
        if (IsTipShown || tutorialPanel is null || tutorialMessage is null || EventTips.EquipMessage(type) is not { Length: > 0 } tip) return;
        tutorialMessage.Text = ScriptLocalization.Get(tip);
        tutorialPanel.FadeTo(1, 0.3f);
        Schedule(DisableTutorialMessage, kTipStays);
    }

    void DisableTutorialMessage()
    {
        IsTipShown = true;
        tutorialPanel!.FadeTo(0, 0.3f);
    }
}
