/*
 * Fills a panel with the header, text and icon of a power-up and closes it after a reading time of
 * at least two seconds. TryHeroPowerupManagerScript opens it when the player picks a power-up up,
 * and hides it early when they use it.
 */
using System.Globalization;
using Protocol.Rooms;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>Shows the name and the explanation of a power-up.</summary>
public sealed class TryHeroPowerInfoScript : Component
{
    const float kMinReadingTime = 2;

    [Field] Node mHealPowerInfoContainer = null!;
    [Field] Image imgPowerUp = null!;
    [Field] Label txtHeaderMsg = null!;
    [Field] Label txtMsg = null!;

    public bool IsShowing => mHealPowerInfoContainer.Active;

    public void SetPowerUpInfo(string sPowerType)
    {
        (txtHeaderMsg.Text, txtMsg.Text) = sPowerType switch
        {
            Powerup.HEALTH => (HEAL_POWER, Fill(HEAL_POWER_DETAILS, MatchRules.Of<ShooterRules>().PowerUps[sPowerType].Heals)),
            Powerup.SHIELD => (SHIELD_POWER, SHIELD_POWER_DETAILS),
            Powerup.SPEED => (SUPER_SPEED, Fill(SUPER_SPEED_DETAILS, MatchRules.Of<ShooterRules>().PowerUps[sPowerType].Faster)),
            Powerup.AMMO => (EXTRA_AMMO, EXTRA_AMMO_DETAILS),
            _ => ("", ""),
        };
        // Without an icon, the image keeps its previous sprite.
        if (PowerUpEffects.IconOf(sPowerType) is { Length: > 0 } icon) imgPowerUp.Sprite = Content.Get<Sprite>(icon);
        mHealPowerInfoContainer.Active = true;
        // A timer left from an earlier call would close the panel before the new text has had its
        // time.
        Unschedule(Hide);
        Schedule(Hide, MathF.Max(kMinReadingTime, CoachBubble.TimeToRead($"{txtHeaderMsg.Text} {txtMsg.Text}")));
    }

    public void Hide()
    {
        // After an early call, the scheduled one must not fire later.
        Unschedule(Hide);
        mHealPowerInfoContainer.Active = false;
    }

    static string Fill(string text, float share) => string.Format(CultureInfo.InvariantCulture, text, share);
}
