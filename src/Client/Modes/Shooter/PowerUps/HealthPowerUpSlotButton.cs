using Client;

namespace PowerUpSlotSystem;

/// <summary>The slot for health power-ups, which only players who are hurt can use.</summary>
public sealed class HealthPowerUpSlotButton : PowerUpSlotButton
{
    protected override bool IsTipShown { get => Profile.HealthEquipFtueShow; set => Profile.HealthEquipFtueShow = value; }

    protected override PowerUpSlot? SlotOf(PWInputController controls) => controls.healthPowerUpSlot;

    readonly HealPulse mPulse = new();
    bool mIsExplained;

    protected override bool IsNeeded => Mine is { NeedsHealing: true };

    protected override void OnFrame()
    {
        base.OnFrame();
        if (powerUpSlot is not { IsReady: true }) return;
        mPulse.PulseWhenDue(Look);
        // The reason for the pulsing is explained once per match.
        if (!IsNeeded || mIsExplained) return;
        mIsExplained = true;
        Say("HEAL_NOW");
    }

    protected override bool CanActivate() => Mine is { IsHurt: true };

    protected override void ShowPromptForNotActivation() => PWConsoleMessageScript.Refuse(QZ_UI_Screen_Strings.HEALTH_IS_FULL);
}
