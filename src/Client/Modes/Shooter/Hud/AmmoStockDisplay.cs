/*
 * Follows the local player's WeaponHandler through two events. After each enabling, Watch waits
 * until the handler is found, subscribes, and draws the first state. WeaponChanged leads to
 * InitialiseAmmoDisplay, which picks the weapon and resets the highest count; AmmoUpdated leads to
 * UpdateDisplay, which relies on both. Disabling removes the subscriptions.
 */
using System.Collections;
using Protocol.Rooms;

namespace Client;

/// <summary>Shows how many shots are left for the weapon in the local player's hand. Used in battle royales only.</summary>
public sealed class AmmoStockDisplay : Component
{
    const float kEmptyAlpha = 0.5f;

    [Field] Label stockCount = null!;
    [Field] Image visualsEnabled = null!;
    [Field] Image visualsDisabled = null!;
    [Field] FadeGroup canvasGroup = null!;
    [Field] Node counterDisplay = null!;
    [Field] PowerUpCollectScript? powerUpCollect;

    WeaponHandler? mHand;
    Weapon? m_weapon;
    /// <summary>The most shots that the weapon has had left since it was taken in hand.</summary>
    int currentAvailableAmmo;

    static PWInputController? MainPlayerInputController => MyPumbleWarsManager.Instance?.MainPlayerInputController;

    protected override void OnCreated() =>
        Node.Active = GameManager.GetInstance() is { Mode: GameMode.BATTLE_ROYALE, IsPWTutorial: false, IsTryHeroTutorial: false };

    protected override void OnEnabled() => Run(Watch());

    protected override void OnDisabled()
    {
        ManageWeaponChanges(subscription: false);
        ManageWeaponAmmoUpdates(subscription: false);
    }

    IEnumerator Watch()
    {
        yield return Wait.Until(TryFindHand);
        ManageWeaponChanges(subscription: true);
        ManageWeaponAmmoUpdates(subscription: true);
        InitialiseAmmoDisplay();
    }

    bool TryFindHand()
    {
        mHand = MainPlayerInputController?.Node.Get<WeaponHandler>();
        return mHand is not null;
    }

    void ManageWeaponChanges(bool subscription)
    {
        // Removing first keeps the handler from being attached twice; removing one that isn't
        // attached does nothing.
        mHand?.WeaponChanged -= InitialiseAmmoDisplay;
        if (subscription) mHand?.WeaponChanged += InitialiseAmmoDisplay;
    }

    void ManageWeaponAmmoUpdates(bool subscription)
    {
        mHand?.AmmoUpdated -= UpdateDisplay;
        if (subscription) mHand?.AmmoUpdated += UpdateDisplay;
    }

    void InitialiseAmmoDisplay()
    {
        m_weapon = mHand?.CurrentWeapon;
        if (m_weapon is null) return;
        // Set before the update below, so that taking a weapon in hand doesn't count as gaining
        // ammo.
        currentAvailableAmmo = m_weapon.AmmoAvailable + m_weapon.AmmoLoaded;
        UpdateDisplay(m_weapon.WeaponId, currentAvailableAmmo);
    }

    void UpdateDisplay(string weaponId, int ammo)
    {
        // Ignores news about a weapon other than the one on display.
        if (m_weapon is null || weaponId != m_weapon.WeaponId) return;
        // Compares with the highest count, not the last one: after 20 shots have fallen to 15, a
        // rise to 18 shows no effect, but a rise to 24 does and makes 24 the new mark.
        if (ammo > currentAvailableAmmo)
        {
            currentAvailableAmmo = ammo;
            if (!m_weapon.InfiniteAmmo) ShowAddedFX();
        }
        // A weapon with infinite ammo stays enabled even at a count of 0.
        SetVisuals(ammo > 0 || m_weapon.InfiniteAmmo);
        stockCount.Text = m_weapon.InfiniteAmmo ? "∞" : $"{ammo}";
    }

    void ShowAddedFX() => powerUpCollect?.PlayTokenCollectionAnimation(visualsEnabled.Node.WorldPosition, powerUpCollect.ResetUI);

    void SetVisuals(bool isEnabled)
    {
        visualsDisabled.Node.Active = !isEnabled;
        visualsEnabled.Node.Active = counterDisplay.Active = isEnabled;
        canvasGroup.Alpha = isEnabled ? 1 : kEmptyAlpha;
    }
}
