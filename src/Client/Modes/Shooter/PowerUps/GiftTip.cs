using Client;
using Protocol.Rooms;

namespace PowerUpSlotSystem;

/// <summary>Says over a gift of a royale what it is good for, until I have picked up one of its kind.</summary>
public sealed class GiftTip : Component
{
    [Field] Node tutorialPanel = null!;
    [Field] Label tutorialText = null!;

    static event Action<string>? OnPowerUpPickedDel;

    /// <summary>All tips hear of it.</summary>
    public static void Picked(PWInputController by, string type)
    {
        if (by.mainPlayer && GameManager.GetInstance().IsBRGameMode()) OnPowerUpPickedDel?.Invoke(type);
    }

    public void SetTutorial(string type, bool isPicked)
    {
        var (kept, isAmmo) = (GameManager.GetInstance().ProfileManager, type == Powerup.AMMO);
        tutorialPanel.Active = false;
        if (!GameManager.GetInstance().IsBRGameMode() || !(isAmmo || type is Powerup.HEALTH or Powerup.SPEED)) return;
        if ((isAmmo ? kept.IsAmmoFTUEShown : kept.IsPowerUpFTUEShown) || EventTips.PickUpMessage(type) is not { } term) return;
        if (isPicked && isAmmo) kept.IsAmmoFTUEShown = true;
        else if (isPicked) kept.IsPowerUpFTUEShown = true;
        else if (term.Length > 0) (tutorialPanel.Active, tutorialText.Text) = (true, ScriptLocalization.Get(term));
    }

    protected override void OnEnabled() => OnPowerUpPickedDel += OnPowerUpPicked;

    protected override void OnDisabled() => OnPowerUpPickedDel -= OnPowerUpPicked;

    void OnPowerUpPicked(string type) => SetTutorial(type, true);
}
