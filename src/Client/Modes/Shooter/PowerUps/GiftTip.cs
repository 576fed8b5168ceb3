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

    /// <summary>Who only watches can't take it.</summary>
    static bool IsForMe => Game.GameData.State.MyPlayer() is { } me && !me.IsSpectator() && me.GetNumberOfLives() > 0;

    /// <summary>All tips hear of it.</summary>
    public static void Picked(PWInputController by, string type)
    {
        if (by.mainPlayer && Game.IsBRGameMode()) OnPowerUpPickedDel?.Invoke(type);
    }

    /// <param name="type">What lies here, or what I have picked up anywhere.</param>
    public void SetTutorial(string type, bool isPicked)
    {
        string? tip = Game.IsBRGameMode() && type is Powerup.AMMO or Powerup.HEALTH or Powerup.SPEED ? EventTips.PickUpMessage(type) : null;
        if (!isPicked)
        {
            tutorialPanel.Active = !string.IsNullOrEmpty(tip) && !IsKnown(type) && IsForMe;
            if (tutorialPanel.Active) tutorialText.Text = ScriptLocalization.Get(tip!);
        }
        else if (tip is not null)
        {
            tutorialPanel.Active = false;
            Learn(type);
        }
    }

    protected override void OnEnabled() => OnPowerUpPickedDel += OnPowerUpPicked;

    protected override void OnDisabled() => OnPowerUpPickedDel -= OnPowerUpPicked;

    protected override void OnFrame()
    {
        if (tutorialPanel.Active && !IsForMe) tutorialPanel.Active = false;
    }

    void OnPowerUpPicked(string type) => SetTutorial(type, true);

    /// <summary>Magazines are explained by themselves, all others at once.</summary>
    static bool IsKnown(string type) => type == Powerup.AMMO ? Game.ProfileManager.IsAmmoFTUEShown : Game.ProfileManager.IsPowerUpFTUEShown;

    static void Learn(string type)
    {
        if (IsKnown(type)) return;
        if (type == Powerup.AMMO) Game.ProfileManager.IsAmmoFTUEShown = true;
        else Game.ProfileManager.IsPowerUpFTUEShown = true;
    }
}
