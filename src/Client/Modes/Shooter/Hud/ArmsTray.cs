using System.Globalization;

namespace Client;

/// <summary>The weapon in my hand as who plays with keys and mouse sees it: what it is, and shot by shot what is left in it.</summary>
public sealed class ArmsTray : Component
{
    /// <summary>More shots than this share the pictures.</summary>
    const int kMostRounds = 12;

    const float kFew = 0.25f, kPocket = 104, kTrayRight = 473, kTrayLeft = 419, kFewWidth = 300, kRoundWidth = 26, kWideRound = 44;
    const string kRound = "armsbar_round", kReloading = "RELOADING", kFurther = "Pocket";

    static readonly Color sFull = Color.Parse("#FFD23F")!.Value, sLow = Color.Parse("#FF6A92")!.Value, sFills = Color.Parse("#7FD0FF")!.Value,
        sSpent = Color.Parse("#3A2C7E")!.Value;

    [Field] Rect mTray = null!;
    [Field] Panel mSlab = null!;
    [Field] Image mToy = null!;
    [Field] Label mToyName = null!, mRounds = null!, mStock = null!;
    [Field] Node mMagazine = null!, mStockPlace = null!;

    readonly HashSet<string> mFilled = [];
    readonly List<Image> mCorks = [];
    (string Id, int Slot) mShown = ("", -1);
    string mName = "";
    float mReloadLeft;

    /// <summary>How full the weapon in my hand is, and in which colour that is told; null without one.</summary>
    internal static (float Share, Color Color)? Loaded { get; private set; }

    static Weapon? Gun => MyPumbleWarsManager.Instance?.MainPlayerInputController is { } mine && mine.IsAlive()
        && mine.Node.Get<WeaponHandler>()?.CurrentWeapon is { } gun && gun.IsAlive()
        ? gun : null;

    public static ArmsTray? Instance { get; private set; }

    /// <summary>A control lies in this place, or has left it.</summary>
    public void Fill(string place) => mFilled.Add(place);

    public void Empty(string place) => mFilled.Remove(place);

    protected override void OnCreated() => Instance = this;

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    protected override void OnDisabled() => Loaded = null;

    protected override void OnFrame()
    {
        ShowPockets();
        var loadout = MyPumbleWarsManager.Loadout;
        if (Gun is not { } gun || (loadout is null && !PWTutorialGameManager.IsArena)) return;
        if ((gun.WeaponId, loadout?.GetEquippedItemSlot() ?? 0) is var now && now != mShown) ShowWeapon(loadout, gun, now);
        bool reloads = gun.State is WeaponState.ReloadStart or WeaponState.Reload;
        mReloadLeft = reloads ? Math.Max(0, (mReloadLeft > 0 ? mReloadLeft : gun.ReloadTime) - Clock.Delta) : 0;
        float share = reloads ? 1 - mReloadLeft / Math.Max(0.01f, gun.ReloadTime) : gun.AmmoLoaded / (float)Math.Max(1, gun.MagazineSize);
        var color = reloads ? sFills : share <= kFew ? sLow : sFull;
        Loaded = (share, color);
        int lit = (int)MathF.Ceiling(share * mCorks.Count - 0.001f);
        for (int i = 0; i < mCorks.Count; i++) mCorks[i].Color = i < lit ? color : sSpent;
        mToyName.Text = reloads ? ScriptLocalization.Get(kReloading) : mName;
        mRounds.Text = reloads ? mReloadLeft.ToString("0.0", CultureInfo.InvariantCulture) : gun.AmmoLoaded.ToString(CultureInfo.InvariantCulture);
        mRounds.Color = reloads || share <= kFew ? color : sFull;
        mStockPlace.Active = !gun.InfiniteAmmo && now.Item2 == 0;
        if (mStockPlace.Active) mStock.Text = gun.AmmoAvailable.ToString(CultureInfo.InvariantCulture);
    }

    /// <param name="loadout">Null in the arena, where a hero has one weapon.</param>
    void ShowWeapon(IGunLoadout? loadout, Weapon gun, (string, int Slot) now)
    {
        mShown = now;
        var weapon = loadout is null ? PWTutorialGameManager.HeroOfThisScene?.GetWeaponEquipment(now.Slot) : loadout.GetWeaponData(now.Slot);
        mName = (weapon?.Name ?? "").ToUpperInvariant();
        if (weapon?.Image is { Length: > 0 } icon && Content.Get<Sprite>(icon) is { } sprite) mToy.Sprite = sprite;
        mSlab.Style = now.Slot == 0 ? "menu" : "path-extra";
        int count = Math.Clamp(gun.MagazineSize, 1, kMostRounds);
        while (mCorks.Count > count)
        {
            mCorks[^1].Node.Destroy();
            mCorks.RemoveAt(mCorks.Count - 1);
        }
        while (mCorks.Count < count)
        {
            var cork = new Node($"Round{mCorks.Count + 1}", mMagazine).Add<Image>();
            (cork.Sprite, cork.Touchable) = (Content.Get<Sprite>(kRound), false);
            mCorks.Add(cork);
        }
        foreach (var cork in mCorks) cork.Rect.Size = new(Math.Clamp(kFewWidth / count, kRoundWidth, kWideRound), kWideRound);
        mToy.Node.Punch(new(0.2f, 0.2f), 0.35f);
    }

    /// <summary>The tray is as long as what I can carry.</summary>
    void ShowPockets()
    {
        int more = 0;
        foreach (string place in mFilled)
            if (place.StartsWith(kFurther, StringComparison.Ordinal)) more++;
        mTray.OffsetMin = mTray.OffsetMin with { X = -kTrayLeft - more * kPocket };
        mTray.OffsetMax = mTray.OffsetMax with { X = kTrayRight };
        Rect.Position = Rect.Position with { X = -27 + more * kPocket / 2 };
    }
}
