/*
 * Keeps ammunition and charge by weapon slot and looks up weapon data from the hero. Subclasses
 * fill the dictionaries and set isDirty; a reader polls HasModifiedChanges and calls MarkAsRead
 * once it has shown the change. SetInputController attaches the two abstract callbacks to that
 * controller's weapon handler, and Dispose detaches them.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>Base class for loadouts, in matches and in scenes without a room. Holds the hero's guns, their ammunition and their charge.</summary>
public abstract class HeroGuns(IPlayerHero? playerHero) : IDisposable
{
    const int kPrimarySlot = (int)WeaponSlotType.PRIMARY;

    protected readonly Dictionary<int, Ammo> ammoHoldersDictionary = [];
    protected readonly Dictionary<int, SuperWeaponProgress> powerHoldersDictionary = [];
    /// <summary>
    /// Looked up once at construction, whereas GetWeaponData asks the hero on each call.
    /// </summary>
    protected readonly IEquipment? primaryWeapon = playerHero?.GetWeaponEquipment(kPrimarySlot);
    protected PWInputController? inputController;
    protected bool isDirty;
    WeaponHandler? mHandler;

    public bool HasModifiedChanges => isDirty;

    public virtual void Dispose() => Listen(handler: null);

    public void SetInputController(PWInputController inputController)
    {
        this.inputController = inputController;
        Listen(inputController.PlayerWeapon);
    }

    public abstract int GetEquippedItemSlot();
    public bool IsEquipped(int slot) => GetEquippedItemSlot() == slot;
    public bool CanLoadAdditionalAmmo(string weaponId) => GetWeaponData(weaponId)?.Slot == kPrimarySlot;
    public Ammo? GetAmmoData(int slot) => ammoHoldersDictionary.GetValueOrDefault(slot);
    /// <summary>
    /// Goes from id to weapon to slot; an unknown id or a negative slot gives null.
    /// </summary>
    public Ammo? GetAmmoData(string weaponID) => GetWeaponData(weaponID) is { Slot: >= 0 } weapon ? GetAmmoData(weapon.Slot) : null;
    public IEquipment? GetWeaponData(string weaponId) => playerHero?.Equipments?.Values.FirstOrDefault(weapon => weapon.Id == weaponId);
    public IEquipment? GetWeaponData(int slot) => playerHero?.GetWeaponEquipment(slot);
    public SuperWeaponProgress? GetWeaponPowerProgress(int slot) => powerHoldersDictionary.GetValueOrDefault(slot);
    public void MarkAsRead() => isDirty = false;

    protected abstract void OnWeaponChanged();
    protected abstract void OnAmmoUpdated(string weaponId, int ammo);

    /// <summary>
    /// Halves round to the even neighbour: 2.5 gives 2, 3.5 gives 4. Without a weapon or its stats
    /// the result is 0.
    /// </summary>
    protected static int MaxAmmoOf(IEquipment? weapon) => (int)MathF.Round(weapon?.WeaponStats?.GetStat(StatId.MAX_AMMO).Value ?? 0, MidpointRounding.ToEven);

    void Listen(WeaponHandler? handler)
    {
        // Subscribing to the same handler again would make each event arrive twice.
        if (mHandler == handler) return;
        if (mHandler is not null)
        {
            // Must run before mHandler is replaced, or the old handler would keep calling this
            // object.
            mHandler.WeaponChanged -= OnWeaponChanged;
            mHandler.AmmoUpdated -= OnAmmoUpdated;
        }
        mHandler = handler;
        if (mHandler is null) return;
        mHandler.WeaponChanged += OnWeaponChanged;
        mHandler.AmmoUpdated += OnAmmoUpdated;
    }
}
