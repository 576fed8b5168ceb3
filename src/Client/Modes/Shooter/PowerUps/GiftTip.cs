using Client;
using Protocol.Rooms;

namespace PowerUpSlotSystem;

/// <summary>Explains a power-up of battle royale to a new player who is near and could use it.</summary>
public sealed class GiftTip : Component
{
    const float kMaxDistance = 6, kReadingTime = 4, kTextUnitsPerWorldUnit = 100, kPadding = 0.9f, kTailOffset = 0.4f;

    [Field] Node tutorialPanel = null!;
    [Field] Label tutorialText = null!;
    [Field] Image mShape = null!;

    /// <summary>Type of the power-up to explain; empty for none.</summary>
    string mExplainedType = "";
    /// <summary>Seconds until the bubble closes, so that it doesn't hide enemies for long.</summary>
    float mTimeLeft;

    static event Action<string>? OnPowerUpPickedDel;

    static GameManager Game => GameManager.GetInstance();

    /// <summary>True if the player is near and could use the power-up. Health is only for players who are hurt.</summary>
    bool IsForMe
    {
        get
        {
            if (MyPumbleWarsManager.Instance?.MainPlayerInputController is not { Player: { } player } me) return false;
            if (player.IsSpectator() || player.GetNumberOfLives() < 1) return false;
            if (Vector2.Distance(me.Node.WorldPosition, Node.WorldPosition) >= kMaxDistance) return false;
            return mExplainedType == Powerup.HEALTH ? me.IsHurt : PickRules.HasRoomFor(me, mExplainedType);
        }
    }

    /// <summary>Informs all tips when the local player touches a power-up in a battle royale, even without room for it.</summary>
    public static void Picked(PWInputController by, string type)
    {
        if (by.mainPlayer && Game.IsBRGameMode()) OnPowerUpPickedDel?.Invoke(type);
    }

    /// <summary>Explains the power-up that lies here, or closes the explanation because the player has touched a power-up somewhere.</summary>
    /// <param name="type">Type of the power-up that lies here or was touched.</param>
    /// <param name="isPicked">True if the player has touched a power-up.</param>
    public void SetTutorial(string type, bool isPicked)
    {
        if (!isPicked) Explain(type);
        else if (HasTipsOn(type)) StopExplaining(type);
    }

    protected override void OnEnabled() => OnPowerUpPickedDel += OnPowerUpPicked;

    protected override void OnDisabled() => OnPowerUpPickedDel -= OnPowerUpPicked;

    protected override void OnFrame()
    {
        if (tutorialPanel.Active) mTimeLeft -= Clock.Delta;
        UpdateVisibility();
    }

    /// <summary>Whether power-ups of this type are explained in this match.</summary>
    static bool HasTipsOn(string type)
    {
        bool isExplainedType = type is Powerup.AMMO or Powerup.HEALTH or Powerup.SPEED;
        return isExplainedType && Game.IsBRGameMode() && EventTips.HasPowerUpTips;
    }

    void Explain(string type)
    {
        string tip = HasTipsOn(type) ? EventTips.PickUpMessage(type) : "";
        bool needsTip = tip.Length > 0 && !IsKnown(type);
        string explainedType = needsTip ? type : "";
        // This is also called when another power-up changes. A tip that has been read must stay closed then.
        if (explainedType == mExplainedType) return;
        mExplainedType = explainedType;
        mTimeLeft = kReadingTime;
        if (needsTip) Write(ScriptLocalization.Get(tip));
        UpdateVisibility();
    }

    void StopExplaining(string touchedType)
    {
        mExplainedType = "";
        UpdateVisibility();
        Learn(touchedType);
    }

    /// <summary>Sets the text, and the width of the bubble to match.</summary>
    void Write(string text)
    {
        tutorialText.Text = text;
        float width = tutorialText.WantedWidth / kTextUnitsPerWorldUnit + kPadding;
        mShape.DrawSize = mShape.DrawSize with { X = width };
        tutorialPanel.Position = tutorialPanel.Position with { X = width / 2 - kTailOffset };
    }

    void UpdateVisibility()
    {
        bool shows = mExplainedType.Length > 0 && mTimeLeft > 0 && IsForMe;
        if (tutorialPanel.Active != shows) tutorialPanel.Active = shows;
    }

    void OnPowerUpPicked(string type) => SetTutorial(type, isPicked: true);

    /// <summary>True if the player needs no tip for the type any more. Ammo has its own flag, all other types share one.</summary>
    static bool IsKnown(string type) => type == Powerup.AMMO ? Game.ProfileManager.IsAmmoFTUEShown : Game.ProfileManager.IsPowerUpFTUEShown;

    static void Learn(string type)
    {
        if (IsKnown(type)) return;
        if (type == Powerup.AMMO) Game.ProfileManager.IsAmmoFTUEShown = true;
        else Game.ProfileManager.IsPowerUpFTUEShown = true;
    }
}
