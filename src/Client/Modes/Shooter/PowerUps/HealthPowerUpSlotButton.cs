using Client;

namespace PowerUpSlotSystem;

public sealed class HealthPowerUpSlotButton : PowerUpSlotButton
{
    protected override PowerUpSlot Find(RoyalePockets pockets) => pockets.Health;
    protected override bool CanActivate() => Mine?.PlayerHealth is { } health && health.Current < health.Maximum;

    protected override void ShowPromptForNotActivation() =>
        PWConsoleMessageScript.Instance?.InitConsoleMessage(ScriptLocalization.Get("HEALTH IS FULL"), 0, 1, messagingLevel: MessagingLevel.LIVE_PLAYER);

    protected override bool IsTipShown
    {
        get => GameManager.GetInstance().ProfileManager?.HealthEquipFtueShow ?? true;
        set => GameManager.GetInstance().ProfileManager!.HealthEquipFtueShow = value;
    }
}
