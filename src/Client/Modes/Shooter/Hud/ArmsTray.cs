using System.Globalization;

namespace Client;

/// <summary>Shows the weapon in hand and the shots left in its magazine, for players with mouse and keyboard.</summary>
public sealed class ArmsTray : Component
{
    /// <summary>Largest number of icons for the shots in a magazine. If a magazine holds more shots, each icon stands for several.</summary>
    const int kMaxIcons = 12;

    const float kLowShare = 0.25f, kSlotWidth = 104, kMagazineWidth = 300, kMinIconWidth = 26, kIconSize = 44;
    /// <summary>How far the tray extends to either side of its origin, without the power-up slots on the left.</summary>
    const float kTrayLeft = 419, kTrayRight = 473;
    const int kPrimarySlot = (int)WeaponSlotType.PRIMARY;
    const string kRound = "armsbar_round", kReloading = "RELOADING", kSlotPrefix = "Pocket";

    static readonly Color sFullColor = Color.Parse("#FFD23F")!.Value, sLowColor = Color.Parse("#FF6A92")!.Value, sReloadColor = Color.Parse("#7FD0FF")!.Value,
        sSpentColor = Color.Parse("#3A2C7E")!.Value;

    [Field] Rect mTray = null!;
    [Field] Panel mSlab = null!;
    /// <summary>Image of the weapon in hand.</summary>
    [Field] Image mToy = null!;
    [Field] Label mToyName = null!, mRounds = null!, mStock = null!;
    [Field] Node mMagazine = null!, mStockPlace = null!;

    readonly HashSet<string> mTakenPlaces = [];
    readonly List<Image> mRoundIcons = [];

    /// <summary>The weapon that the tray shows. The slot is -1 before the first one.</summary>
    (string Id, int Slot) mShown = ("", -1);
    string mName = "";
    float mReloadLeft;

    /// <summary>
    /// Share of the shots that are left in the magazine of the weapon in hand, and the colour that shows it. During a reload, the share of the reload that
    /// is done. Null before the player has a weapon, and while the tray is switched off.
    /// </summary>
    internal static (float Share, Color Color)? Loaded { get; private set; }

    static Weapon? Gun
    {
        get
        {
            if (MyPumbleWarsManager.Instance?.MainPlayerInputController is not { } mine || !mine.IsAlive()) return null;
            Weapon? gun = mine.Node.Get<WeaponHandler>()?.CurrentWeapon;
            return gun.IsAlive() ? gun : null;
        }
    }

    public static ArmsTray? Instance { get; private set; }

    /// <summary>Notes that a control has taken a place in the tray. <see cref="FreePlace"/> frees the place again.</summary>
    public void TakePlace(string place) => mTakenPlaces.Add(place);

    public void FreePlace(string place) => mTakenPlaces.Remove(place);

    protected override void OnCreated() => Instance = this;

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    protected override void OnDisabled() => Loaded = null;

    protected override void OnFrame()
    {
        FitTray();
        var loadout = MyPumbleWarsManager.Loadout;
        bool isReady = loadout is not null || PWTutorialGameManager.IsArena;
        if (!isReady || Gun is not { } gun) return;
        var inHand = (gun.WeaponId, Slot: loadout?.GetEquippedItemSlot() ?? kPrimarySlot);
        if (inHand != mShown) ShowWeapon(loadout, gun, inHand);
        bool isReloading = gun.State is WeaponState.ReloadStart or WeaponState.Reload;
        CountDownReload(gun, isReloading);
        var (share, color) = isReloading ? StateOfReload(gun) : StateOfMagazine(gun);
        Loaded = (share, color);
        // The small margin keeps a rounding error from lighting one icon too many.
        int lit = (int)MathF.Ceiling(share * mRoundIcons.Count - 0.001f);
        for (int i = 0; i < mRoundIcons.Count; i++) mRoundIcons[i].Color = i < lit ? color : sSpentColor;
        mToyName.Text = isReloading ? ScriptLocalization.Get(kReloading) : mName;
        mRounds.Text = isReloading ? mReloadLeft.ToString("0.0", CultureInfo.InvariantCulture) : gun.AmmoLoaded.ToString(CultureInfo.InvariantCulture);
        mRounds.Color = color;
        mStockPlace.Active = !gun.InfiniteAmmo && inHand.Slot == kPrimarySlot;
        if (mStockPlace.Active) mStock.Text = gun.AmmoAvailable.ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>Share of the shots that are left in the magazine, and the colour that shows it.</summary>
    static (float Share, Color Color) StateOfMagazine(Weapon gun)
    {
        float share = gun.AmmoLoaded / (float)Math.Max(1, gun.MagazineSize);
        return (share, share <= kLowShare ? sLowColor : sFullColor);
    }

    /// <summary>Share of the reload that is done, and the colour that shows it.</summary>
    (float Share, Color Color) StateOfReload(Weapon gun)
    {
        float share = 1 - mReloadLeft / Math.Max(0.01f, gun.ReloadTime);
        return (share, sReloadColor);
    }

    void CountDownReload(Weapon gun, bool isReloading)
    {
        if (!isReloading)
        {
            mReloadLeft = 0;
            return;
        }
        // Usually, the reload has just begun. If it lasts longer than the countdown, the countdown begins again.
        bool isCountdownOver = mReloadLeft <= 0;
        if (isCountdownOver) mReloadLeft = gun.ReloadTime;
        mReloadLeft = Math.Max(0, mReloadLeft - Clock.Delta);
    }

    /// <param name="loadout">Null while the player tries out a hero in the arena. The tray then names the hero's primary weapon.</param>
    void ShowWeapon(IGunLoadout? loadout, Weapon gun, (string Id, int Slot) inHand)
    {
        mShown = inHand;
        var weapon = loadout is null ? PWTutorialGameManager.HeroOfThisScene?.GetWeaponEquipment(inHand.Slot) : loadout.GetWeaponData(inHand.Slot);
        mName = (weapon?.Name ?? "").ToUpperInvariant();
        if (weapon?.Image is { Length: > 0 } icon && Content.Get<Sprite>(icon) is { } sprite) mToy.Sprite = sprite;
        mSlab.Style = inHand.Slot == kPrimarySlot ? "menu" : "path-extra";
        SetUpMagazine(gun.MagazineSize);
        mToy.Node.Punch(scale: new(0.2f, 0.2f), time: 0.35f);
    }

    /// <summary>Creates or removes icons until there are as many as the magazine needs, and lets them fill its width.</summary>
    void SetUpMagazine(int magazineSize)
    {
        int count = Math.Clamp(magazineSize, 1, kMaxIcons);
        while (mRoundIcons.Count > count)
        {
            mRoundIcons[^1].Node.Destroy();
            mRoundIcons.RemoveAt(mRoundIcons.Count - 1);
        }
        while (mRoundIcons.Count < count)
        {
            var round = new Node($"Round{mRoundIcons.Count + 1}", mMagazine).Add<Image>();
            round.Sprite = Content.Get<Sprite>(kRound);
            round.Touchable = false;
            mRoundIcons.Add(round);
        }
        float iconWidth = Math.Clamp(kMagazineWidth / count, kMinIconWidth, kIconSize);
        foreach (var round in mRoundIcons) round.Rect.Size = new(iconWidth, kIconSize);
    }

    /// <summary>Makes the tray as long as the power-up slots need, and centres it on the screen.</summary>
    void FitTray()
    {
        int slots = 0;
        foreach (string place in mTakenPlaces)
            if (place.StartsWith(kSlotPrefix, StringComparison.Ordinal)) slots++;
        float left = kTrayLeft + slots * kSlotWidth;
        mTray.OffsetMin = mTray.OffsetMin with { X = -left };
        mTray.OffsetMax = mTray.OffsetMax with { X = kTrayRight };
        Rect.Position = Rect.Position with { X = (left - kTrayRight) / 2 };
    }
}
