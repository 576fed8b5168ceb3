using Client;
using Protocol.Rooms;

namespace PowerUpSlotSystem;

/// <summary>Says over a gift of a royale what it is good for, until I have picked up one of its kind.</summary>
public sealed class GiftTip : Component
{
    [Field] Node tutorialPanel = null!;
    [Field] Label tutorialText = null!;

    static event Action<string>? OnPowerUpPickedDel;

    static GameManager Game => GameManager.GetInstance();

    /// <summary>All tips hear of it.</summary>
    public static void Picked(PWInputController by, string type)
    {
        if (by.mainPlayer && Game.IsBRGameMode()) OnPowerUpPickedDel?.Invoke(type);
    }

    /// <param name="type">What lies here, or what I have picked up anywhere.</param>
    public void SetTutorial(string type, bool isPicked)
    {
        string? term = Game.IsBRGameMode() && type is Powerup.AMMO or Powerup.HEALTH or Powerup.SPEED ? EventTips.PickUpMessage(type) : null;
        if (isPicked && term is null) return;
        var (kept, isAmmo) = (Game.ProfileManager, type == Powerup.AMMO);
        bool isNew = term is not null && !(isAmmo ? kept.IsAmmoFTUEShown : kept.IsPowerUpFTUEShown);
        if (isNew && isPicked && isAmmo) kept.IsAmmoFTUEShown = true;
        else if (isNew && isPicked) kept.IsPowerUpFTUEShown = true;
        if (tutorialPanel.Active = isNew && !isPicked && term != "") tutorialText.Text = ScriptLocalization.Get(term!);
    }

    protected override void OnEnabled() => OnPowerUpPickedDel += OnPowerUpPicked;

    protected override void OnDisabled() => OnPowerUpPickedDel -= OnPowerUpPicked;

    void OnPowerUpPicked(string type) => SetTutorial(type, true);
}
