using Protocol.Rooms;

namespace Client;

/// <summary>A power-up in the arena. The player picks it up by walking over it.</summary>
public sealed class TryHeroPowerupScript : Component
{
    const float kMessageInterval = 1.5f, kAppearTime = 0.35f, kHoverHeight = 0.9f, kBobHeight = 0.09f, kBobSpeed = 2.6f;

    [Field] Node mModel = null!;
    [Field] Image sprPowerUpiCon = null!;
    [Field] bool isShowActualiConOnMiniMap;

    double mNextMessage;

    public string sType { get; private set; } = "";

    public void InitPowerUp(string sType)
    {
        this.sType = sType;
        sprPowerUpiCon.Sprite = Content.Get<Sprite>(sType switch
        {
            Powerup.HEALTH => "common/gift_health",
            Powerup.SHIELD => "common/gift_shield",
            Powerup.SPEED => "common/gift_speed",
            _ => "common/gift_ammo",
        });
        mModel.Active = true;
        mModel.Scale = Vector2.Zero;
        mModel.ScaleTo(1, 1, kAppearTime).With(Ease.OutBack);
    }

    /// <summary>Gives the power-up to the player. The next one appears here after some seconds.</summary>
    public void EquippedPowerup()
    {
        mModel.Active = false;
        Node.GetAbove<TryHeroPowerupSpawnerScript>()?.EquippedPowerup(sType);
    }

    /// <summary>Called when the minimap has created the icon for this power-up. Bound in ArenaPowerUp.xml.</summary>
    void OnMarked(Node sign)
    {
        var plainDot = sign.Find("Dot")!;
        var kindIcon = sign.Find("Kind")!.Get<Image>()!;
        plainDot.Active = !isShowActualiConOnMiniMap;
        kindIcon.Sprite = isShowActualiConOnMiniMap ? MyPumbleWarsManager.GetPoweriCon(sType) : null;
    }

    protected override void OnFrame()
    {
        if (!mModel.Active) return;
        // The position shifts the movement, so that power-ups side by side don't bob in step.
        float bob = (float)Math.Sin(Clock.Now * kBobSpeed + Node.WorldPosition.X);
        sprPowerUpiCon.Node.Position = new(0, kHoverHeight + kBobHeight * bob);
    }

    protected override void OnTriggerEnter(Collider other) => Touch(other);
    protected override void OnTriggerStay(Collider other) => Touch(other);

    void Touch(Collider other)
    {
        if (!mModel.Active || TryHeroPowerupManagerScript.instance is not { } manager) return;
        if (other.Trigger || other.Node.Get<PWInputController>() is not { mainPlayer: true }) return;
        if (!manager.isPowerButtonEquipped)
        {
            EquippedPowerup();
            return;
        }
        if (Clock.Now < mNextMessage) return;
        mNextMessage = Clock.Now + kMessageInterval;
        PWConsoleMessageScript.Instance?.InitConsoleMessage(RefusalOf(manager), showDelay: 0, hideDelay: 1);
    }

    /// <summary>Says why the player can't pick up another power-up now.</summary>
    static string RefusalOf(TryHeroPowerupManagerScript manager)
    {
        if (manager.isPowerButtonActive) return QZ_UI_Screen_Strings.POWER_UP_IS_ALREADY_ACTIVE;
        return manager.isPowerButtonCoolDown ? QZ_UI_Screen_Strings.POWER_UP_SLOT_IS_IN_COOLDOWN : QZ_UI_Screen_Strings.POWER_UP_IS_ALREADY_EQUIPPED;
    }
}
