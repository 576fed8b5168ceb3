namespace Client;

/// <summary>Which heroes a player has, at which level, and whom he plays.</summary>
public sealed class HeroInventory : IHeroInventory, IInventory
{
    public const string HERO_SLOT_KEY = "hero";

    IPlayerItemInventory mPlayerItemInventory;
    readonly PlayerHeroBuilder mHeroBuilder;
    readonly IHeroConfiguration mHeroConfiguration;
    readonly HeroSystemDataTracker? mDataTracker;
    readonly Dictionary<string, IPlayerHero> mHeroLevelMapping = [];
    readonly HashSet<string> mKnown = [];
    List<string> mNewcomers = [];

    public HeroInventory(IPlayerItemInventory playerItemInventory, PlayerHeroBuilder heroBuilder, IHeroConfiguration heroConfiguration, HeroSystemDataTracker? dataTracker = null)
    {
        (mPlayerItemInventory, mHeroBuilder, mHeroConfiguration, mDataTracker) = (playerItemInventory, heroBuilder, heroConfiguration, dataTracker);
        SetHeroLevelMapping();
        mNewcomers = [];
    }

    public IPlayerHero? CurrentHero { get; private set; }
    public int HerosOwnedCount => GetUnlockedHeros().Count;

    /// <summary>The same player, read anew.</summary>
    internal void Follow(IPlayerItemInventory record) => mPlayerItemInventory = record;

    public void Refresh()
    {
        SetHeroLevelMapping();
        SetCurrentPlayerHero();
    }

    public IPlayerHero? GetCurrentUpgradeLevel(string baseId) =>
        mHeroLevelMapping.GetValueOrDefault(baseId)
        ?? (mHeroConfiguration.GetHeroDataWithBaseId(baseId) is { } hero
            ? mHeroBuilder.BuildPlayerHero(new HeroConfig(hero, mHeroConfiguration.GetStartingLevelWithBaseId(baseId)), mPlayerItemInventory)
            : null);

    public List<IPlayerHero> GetOwnedHeros() => GetUnlockedHeros();
    public List<IPlayerHero> GetUnlockedHeros() => [.. mHeroLevelMapping.Values.Where(hero => IsItemUnlocked(hero.BaseId))];
    public List<IPlayerHero> GetSupportedHeros() => [.. mHeroLevelMapping.Values];
    public bool IsHeroUnlocked(IHeroConfig hero) => IsItemUnlocked(hero.BaseId);
    public bool IsHeroUnlocked(HeroData hero) => IsItemUnlocked(hero.BaseId);
    public bool IsHeroEquipped(string? heroId) => GetCurrentHero() is { } hero && (hero.Configuration.Id == heroId || hero.BaseId == heroId);
    public string? GetEquippedHeroId() => mPlayerItemInventory.GetEquippedHeroId();
    public int GetAvailableHeroTokens(string token) => mPlayerItemInventory.GetWalletValue(token);

    public List<string> TakeNewcomers()
    {
        var taken = mNewcomers;
        mNewcomers = [];
        return taken;
    }

    public IPlayerHero? GetCurrentHero()
    {
        if (CurrentHero is null) SetCurrentPlayerHero();
        return CurrentHero;
    }

    public void EquipHero(IHeroConfig hero, Action<bool>? callback) => EquipItem(hero.Id, hero.HeroName, HERO_SLOT_KEY, isDone =>
    {
        if (isDone) mDataTracker?.SetHeroData(hero);
        callback?.Invoke(isDone);
    });

    public bool IsItemOwned(string itemId) => mPlayerItemInventory.IsItemOwned(itemId);
    public bool IsItemUnlocked(string itemId) => mPlayerItemInventory.IsItemUnlocked(itemId);
    public string? GetEquippedItemId(string slot) => mPlayerItemInventory.GetEquippedItemWithSlot(slot)?.ItemId ?? "";

    public void EquipItem(string itemId, string itemName, string slot, Action<bool>? callback)
    {
        if (VLSDKManager.CurrentPlayerGame is not { } record)
        {
            callback?.Invoke(false);
            return;
        }
        VLSDKManager.Instance.EquipItems(VLSDKManager.PlayerId, VLConstants.ClientGameId, record,
            new Dictionary<string, string> { [slot] = itemId }, response => callback?.Invoke(response.IsSuccess));
    }

    void SetHeroLevelMapping()
    {
        foreach (var hero in mHeroConfiguration.GetSupportedHeros())
        {
            var levels = mHeroConfiguration.GetHeroLevels(hero.BaseId);
            if (levels.Count == 0) continue;
            var chosen = levels[0];
            if (IsItemUnlocked(hero.BaseId))
            {
                chosen = levels.Find(level => IsItemOwned(level.Id)) ?? levels.MinBy(level => level.Level)!;
                if (mKnown.Add(hero.BaseId)) mNewcomers.Add(hero.BaseId);
            }
            if (mHeroBuilder.BuildPlayerHero(chosen, mPlayerItemInventory) is { } built) mHeroLevelMapping[hero.BaseId] = built;
        }
    }

    void SetCurrentPlayerHero()
    {
        if (GetEquippedHeroId() is { } id && mHeroConfiguration.GetHeroLevel(id) is { } level) CurrentHero = mHeroLevelMapping.GetValueOrDefault(level.BaseId);
        if (CurrentHero is { } hero) mDataTracker?.SetHeroData(hero);
    }
}
