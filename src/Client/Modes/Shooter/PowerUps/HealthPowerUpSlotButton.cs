using Client;

namespace PowerUpSlotSystem;

/// <summary>The pocket for hearts: none is wasted on who is well.</summary>
public sealed class HealthPowerUpSlotButton : PowerUpSlotButton
{
    protected override bool IsTipShown { get => Kept.HealthEquipFtueShow; set => Kept.HealthEquipFtueShow = value; }

    protected override PowerUpSlot? SlotOf(PWInputController controls) => controls.healthPowerUpSlot;

    readonly HeartCall mCall = new();
    bool mHasCalled;

    protected override bool IsNeeded => Mine is { NeedsHeart: true };

    protected override void OnFrame()
    {
        base.OnFrame();
        if (powerUpSlot is not { IsReady: true } || !mCall.Beat(Look) || mHasCalled) return;
        // once in a match it also says why it jumps
        mHasCalled = true;
        Say("HEAL_NOW");
    }

    protected override bool CanActivate() => Mine is { IsHurt: true };

    protected override void ShowPromptForNotActivation() => PWConsoleMessageScript.Refuse(QZ_UI_Screen_Strings.HEALTH_IS_FULL);
}
