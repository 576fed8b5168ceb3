/*
 * Keeps one built hero per base id, at the level that the player owns, on top of the player's item
 * record. The constructor fills the map. Refresh rebuilds it from the current record and then
 * picks the equipped hero, which GetCurrentHero otherwise does on demand. ReplaceRecord only swaps
 * the record, so built heroes keep their old state until Refresh, while questions about ownership
 * are answered from the new record at once. Heroes first seen unlocked after construction collect
 * in a list that TakeNewHeroes hands over.
 */
namespace Client;

/// <summary>The heroes of a player: which ones are unlocked, at which level, and which one is equipped.</summary>
public sealed class HeroInventory : IHeroInventory, IInventory
{
    public const string HERO_SLOT_KEY = "hero";

    IPlayerItemInventory playerItemInventory;
    readonly PlayerHeroBuilder heroBuilder;
    readonly IHeroConfiguration heroConfiguration;
    readonly HeroSystemDataTracker? dataTracker;
    /// <summary>
    /// Keyed by base id. Entries are replaced on a refresh but never removed, and locked heroes are
    /// in here too.
    /// </summary>
    readonly Dictionary<string, IPlayerHero> heroLevelMapping = [];
    /// <summary>
    /// Base ids that were seen unlocked. The set only grows, so an inventory reports a hero as new
    /// at most once.
    /// </summary>
    readonly HashSet<string> mKnownHeroes = [];
    List<string> mNewcomers = [];

    public HeroInventory(IPlayerItemInventory playerItemInventory, PlayerHeroBuilder heroBuilder,
        IHeroConfiguration heroConfiguration, HeroSystemDataTracker? dataTracker = null)
    {
        this.playerItemInventory = playerItemInventory;
        this.heroBuilder = heroBuilder;
        this.heroConfiguration = heroConfiguration;
        this.dataTracker = dataTracker;
        SetHeroLevelMapping();
        // Heroes that the player already has aren't new.
        mNewcomers = [];
    }

    public IPlayerHero? CurrentHero { get; private set; }
    public int HerosOwnedCount => GetUnlockedHeros().Count;

    /// <summary>Replaces the player's data with newer data.</summary>
    internal void ReplaceRecord(IPlayerItemInventory record) => playerItemInventory = record;

    public void Refresh()
    {
        // The map comes first, because the current hero is looked up in it.
        SetHeroLevelMapping();
        SetCurrentPlayerHero();
    }

    public IPlayerHero? GetCurrentUpgradeLevel(string baseId)
    {
        // A hero outside the map is built at its starting level for this call and isn't stored.
        if (heroLevelMapping.GetValueOrDefault(baseId) is { } known) return known;
        if (heroConfiguration.GetHeroDataWithBaseId(baseId) is not { } hero) return null;
        var startingLevel = heroConfiguration.GetStartingLevelWithBaseId(baseId);
        return heroBuilder.BuildPlayerHero(new HeroConfig(hero, startingLevel), playerItemInventory);
    }

    public List<IPlayerHero> GetOwnedHeros() => GetUnlockedHeros();
    public List<IPlayerHero> GetUnlockedHeros() => [.. heroLevelMapping.Values.Where(hero => IsItemUnlocked(hero.BaseId))];
    public List<IPlayerHero> GetSupportedHeros() => [.. heroLevelMapping.Values];
    public bool IsHeroUnlocked(IHeroConfig hero) => IsItemUnlocked(hero.BaseId);
    public bool IsHeroUnlocked(HeroData hero) => IsItemUnlocked(hero.BaseId);
    /// <summary>
    /// Accepts both kinds of id: with "IGS-1-2" equipped, "IGS-1-2" and "IGS-1" are true, but
    /// "IGS-1-1" is false.
    /// </summary>
    public bool IsHeroEquipped(string? heroId) => GetCurrentHero() is { } hero && (hero.Configuration.Id == heroId || hero.BaseId == heroId);
    public string? GetEquippedHeroId() => playerItemInventory.GetEquippedHeroId();
    public int GetAvailableHeroTokens(string token) => playerItemInventory.GetWalletValue(token);

    public List<string> TakeNewHeroes()
    {
        // The caller gets the list itself. A new one takes its place, so later refreshes don't
        // change what was handed out.
        var taken = mNewcomers;
        mNewcomers = [];
        return taken;
    }

    public IPlayerHero? GetCurrentHero()
    {
        // While no hero is found, each call tries again. A successful try also reports the hero to
        // the tracker.
        if (CurrentHero is null) SetCurrentPlayerHero();
        return CurrentHero;
    }

    /// <summary>
    /// The tracker hears of the hero only on success, and before the callback runs. CurrentHero
    /// isn't set here but in SetCurrentPlayerHero.
    /// </summary>
    public void EquipHero(IHeroConfig hero, Action<bool>? callback) => EquipItem(hero.Id, hero.HeroName, HERO_SLOT_KEY, isDone =>
    {
        if (isDone) dataTracker?.SetHeroData(hero);
        callback?.Invoke(isDone);
    });

    public bool IsItemOwned(string itemId) => playerItemInventory.IsItemOwned(itemId);
    public bool IsItemUnlocked(string itemId) => playerItemInventory.IsItemUnlocked(itemId);
    public string? GetEquippedItemId(string slot) => playerItemInventory.GetEquippedItemWithSlot(slot)?.ItemId ?? "";

    /// <summary>
    /// The name isn't used; the id and the slot decide what is equipped.
    /// </summary>
    public void EquipItem(string itemId, string itemName, string slot, Action<bool>? callback) => Equipment.Put(itemId, slot, callback);

    void SetHeroLevelMapping()
    {
        foreach (var hero in heroConfiguration.GetSupportedHeros())
        {
            var levels = heroConfiguration.GetHeroLevels(hero.BaseId);
            // Heroes without levels are skipped, which also guarantees that MinBy below finds one.
            if (levels.Count == 0) continue;
            bool isUnlocked = IsItemUnlocked(hero.BaseId);
            if (isUnlocked) RememberUnlocked(hero.BaseId);
            // The player only owns the item of the hero's current level. Without one, the hero has the lowest level.
            var ownedLevel = isUnlocked ? levels.Find(level => IsItemOwned(level.Id)) : null;
            // With levels 1 to 3 and the item of level 2 owned, an unlocked hero is built at level
            // 2. A locked one is built at level 1.
            var currentLevel = ownedLevel ?? levels.MinBy(level => level.Level)!;
            // If the build gives null, an entry from an earlier refresh stays in place.
            if (heroBuilder.BuildPlayerHero(currentLevel, playerItemInventory) is { } built) heroLevelMapping[hero.BaseId] = built;
        }
    }

    /// <summary>Adds the hero to the new ones, unless the hero was already unlocked before.</summary>
    void RememberUnlocked(string baseId)
    {
        bool isNew = mKnownHeroes.Add(baseId);
        if (isNew) mNewcomers.Add(baseId);
    }

    void SetCurrentPlayerHero()
    {
        // The equipped id is that of a level, while the map is keyed by base id, so the level is
        // looked up in between. Without an equipped id or a known level, the previous hero stays
        // current.
        if (GetEquippedHeroId() is { } id && heroConfiguration.GetHeroLevel(id) is { } level) CurrentHero = heroLevelMapping.GetValueOrDefault(level.BaseId);
        if (CurrentHero is { } hero) dataTracker?.SetHeroData(hero);
    }
}
