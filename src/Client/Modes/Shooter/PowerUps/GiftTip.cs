using Client;
using Protocol.Rooms;

namespace PowerUpSlotSystem;

/// <summary>Says over a gift of a royale what it is good for when it would help me, until I have picked up one of its kind.</summary>
public sealed class GiftTip : Component
{
    /// <summary>The bubble is so much wider than its words, and its tail stands so far inside its left end.</summary>
    const float kNear = 6, kReads = 4, kTextUnits = 100, kMargins = 0.9f, kTail = 0.4f;

    [Field] Node tutorialPanel = null!;
    [Field] Label tutorialText = null!;
    [Field] Image mShape = null!;

    /// <summary>What lies here and is new to me.</summary>
    string mExplains = "";
    /// <summary>Seconds for which it still stands: who fights beside it must see his enemy.</summary>
    float mLeft;

    static event Action<string>? OnPowerUpPickedDel;

    static GameManager Game => GameManager.GetInstance();

    /// <summary>Who only watches can't take it, and who is well needs no heart.</summary>
    bool IsForMe => MyPumbleWarsManager.Instance?.MainPlayerInputController is { Player: { } player } me
        && !player.IsSpectator() && player.GetNumberOfLives() > 0 && Vector2.Distance(me.Node.WorldPosition, Node.WorldPosition) < kNear
        && (mExplains == Powerup.HEALTH ? me.IsHurt : PickRules.HasRoomFor(me, mExplains));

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
            string explains = string.IsNullOrEmpty(tip) || IsKnown(type) ? "" : type;
            // this also comes whenever another gift changes, and what has been read stays away
            if (explains == mExplains) return;
            mExplains = explains;
            mLeft = kReads;
            if (explains.Length > 0) Write(ScriptLocalization.Get(tip!));
            Show();
        }
        else if (tip is not null)
        {
            mExplains = "";
            Show();
            Learn(type);
        }
    }

    protected override void OnEnabled() => OnPowerUpPickedDel += OnPowerUpPicked;

    protected override void OnDisabled() => OnPowerUpPickedDel -= OnPowerUpPicked;

    protected override void OnFrame()
    {
        if (tutorialPanel.Active) mLeft -= Clock.Delta;
        Show();
    }

    /// <summary>The bubble is as long as its words.</summary>
    void Write(string text)
    {
        tutorialText.Text = text;
        float width = tutorialText.WantedWidth / kTextUnits + kMargins;
        mShape.DrawSize = mShape.DrawSize with { X = width };
        tutorialPanel.Position = tutorialPanel.Position with { X = width / 2 - kTail };
    }

    void Show()
    {
        bool shows = mExplains.Length > 0 && mLeft > 0 && IsForMe;
        if (tutorialPanel.Active != shows) tutorialPanel.Active = shows;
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
