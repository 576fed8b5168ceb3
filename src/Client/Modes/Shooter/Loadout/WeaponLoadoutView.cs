using System.Collections;
using Protocol.Rooms;

namespace Client;

/// <summary>The bar of the local player's weapons. When the weapon in hand is empty, switches to the other one if that can shoot.</summary>
public class WeaponLoadoutView : Component
{
    const int kPrimarySlot = (int)WeaponSlotType.PRIMARY, kSuperSlot = (int)WeaponSlotType.SECONDARY;

    [Field] List<WeaponSlotView> mSlotViews = [];
    protected bool isSlotVisible = true;

    protected IGunLoadout? Loadout { get; private set; }

    static GameManager Game => GameManager.GetInstance();
    static Actor? Me => Game.GameData.State.MyPlayer();

    public IReadOnlyList<WeaponSlotView> GetSlotsView() => mSlotViews;

    public void Hide() => Node.Active = false;

    public void SetLoadout(IGunLoadout? loadout) => Loadout = loadout;

    public void SetWeaponSlots()
    {
        if (Loadout is not { } loadout) return;
        for (int i = 0; i < mSlotViews.Count; i++) mSlotViews[i].Setup(i, loadout.GetWeaponData(i), loadout.GetHeroWeapon(i), loadout);
        loadout.MarkAsRead();
    }

    public void ShowWeaponSlots(bool shown)
    {
        foreach (var view in mSlotViews) view.Show(shown);
    }

    /// <summary>Whether the primary weapon is in hand and has no ammunition.</summary>
    public bool IsPrimaryWeaponEmpty() => Loadout is { } loadout && loadout.IsEquipped(kPrimarySlot) && AmmoOf(kPrimarySlot) < 1;

    /// <summary>Whether the super weapon is in hand and has no ammunition.</summary>
    public bool IsSecondaryWeaponEmpty() => Loadout is { } loadout && loadout.IsEquipped(kSuperSlot) && AmmoOf(kSuperSlot) < 1;

    public void AttemptToSwitchWeapon()
    {
        if (Loadout is not { } loadout) return;
        bool royale = Game.IsBRGameMode();
        // Only in a battle royale can the primary weapon run out of ammunition.
        bool canShootPrimary = !royale || AmmoOf(kPrimarySlot) > 0;
        if (IsSecondaryWeaponEmpty() && canShootPrimary) loadout.SwitchWeapon(kPrimarySlot);
        else if (royale && IsPrimaryWeaponEmpty() && loadout.CanEquip(kSuperSlot)) loadout.SwitchWeapon(kSuperSlot);
    }

    /// <summary>Whether the slots are hidden although they should be visible, or the other way round.</summary>
    public virtual bool ShouldChangeSlotVisibility()
    {
        bool shouldBeVisible = Game.IsPWTutorial || MyPumbleWarsManager.Instance is { IsAimJoystickShown: true };
        return shouldBeVisible != isSlotVisible;
    }

    public virtual void Init()
    {
        if (Game.configData?.gameDataConfig.GetModeSetting(Game.Mode) is { IsWeaponSwitchAllowed: false })
        {
            Hide();
            return;
        }
        isSlotVisible = false;
        ShowWeaponSlots(shown: false);
        Run(WaitForLoadout());
    }

    protected override void OnEnabled() => Init();

    protected override void OnFrame()
    {
        if (Me is not { } me || me.IsSpectator() || me.IsEleminated())
        {
            Hide();
            return;
        }
        if (Loadout is not { } loadout) return;
        // A player who respawns as another hero gets a new loadout.
        if (PWGameManager.Instance?.Loadout is { } mine && mine != loadout)
        {
            SetLoadout(mine);
            SetWeaponSlots();
        }
        else if (loadout.HasModifiedChanges)
        {
            SetWeaponSlots();
            AttemptToSwitchWeapon();
        }
        if (ShouldChangeSlotVisibility())
        {
            isSlotVisible = !isSlotVisible;
            ShowWeaponSlots(isSlotVisible);
        }
    }

    IEnumerator WaitForLoadout()
    {
        yield return Wait.Until(() => PWGameManager.Instance?.Loadout is not null);
        SetLoadout(PWGameManager.Instance!.Loadout);
        SetWeaponSlots();
    }

    int AmmoOf(int slot) => Loadout?.GetAmmoData(slot)?.CurrentAmmo ?? 0;
}
