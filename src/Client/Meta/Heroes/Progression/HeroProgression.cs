using Upgrades;

namespace Client;

/// <summary>Manages the upgrade paths of heroes: which upgrades come next, what they cost and what they change.</summary>
public sealed class HeroProgression : IHeroProgression, IDisposable
{
    const string kFolder = "jsons";

    readonly HeroProgressionData mData = new();
    readonly IHeroService mHeroes;

    public HeroProgression(IHeroService heroService, HeroSystemDataTracker? dataTracker)
    {
        mHeroes = heroService;
        PurchaseService = new UpgradePurchaseService(PurchaseManager.Instance, dataTracker, heroService);
        mData.Load(heroService.HeroConfiguration.GetSupportedHeros());
        GameActionManager.SDKActions.OnConfigSyncDone += OnConfigSyncDone;
    }

    public void Dispose() => GameActionManager.SDKActions.OnConfigSyncDone -= OnConfigSyncDone;

    public IItemPurchaseService<UpgradeTreeNodeData> PurchaseService { get; }

    IHeroInventory? Inventory => mHeroes.CurrentHeroInventory;

    public ModElement? GetMod(string modId) => mData.GetMod(modId);

    public List<Mod>? GetModsForProgressionConfig(UpgradeTreeElement? treeElement) =>
        treeElement?.LinkedMod?.ConvertAll(link => new Mod(GetMod(link.ModElementId), link));

    public UpgradeTreeNodeData? GetTreeNodeForHeroLevel(string baseId, string heroLevelId) => MakeNode(mData.GetTreeElement(baseId, heroLevelId));

    public IPlayerHero? GetCurrentUpgradeLevel(string baseId) => Inventory?.GetCurrentUpgradeLevel(baseId);

    public IPlayerHero? GetNextUpgrade(string baseId, int currentLevel)
    {
        if (mHeroes.HeroConfiguration.GetNextHeroLevel(baseId, currentLevel) is not { } next) return null;
        if (mHeroes.HeroConfiguration.GetHeroDataWithBaseId(baseId) is not { } hero) return null;
        return mHeroes.BuildPlayerHero(new HeroConfig(hero, next), mHeroes.ItemInventory);
    }

    public IPlayerHero? GetNextUpgrade(string baseId)
    {
        if (GetCurrentUpgradeLevel(baseId) is not { } current) return null;
        int level = current.Configuration.Level;
        if (mHeroes.HeroConfiguration.GetNextHeroLevel(baseId, level) is not { } next) return null;
        var upgrade = GetTreeNodeForHeroLevel(baseId, next.Id);
        return upgrade is null ? GetNextUpgrade(baseId, level) : GetNextUpgrade(current, upgrade);
    }

    /// <summary>Builds the hero with the stats that it would have after an upgrade. Except at the highest level, it is also one level higher.</summary>
    public IPlayerHero? GetNextUpgrade(IPlayerHero currentUpgrade, UpgradeTreeNodeData treeNodeData)
    {
        string baseId = currentUpgrade.BaseId;
        int level = currentUpgrade.Configuration.Level;
        // At the highest level there is no next one. The hero then keeps its level, which is the next one after the level below.
        var preview = GetNextUpgrade(baseId, level) ?? GetNextUpgrade(baseId, level - 1);
        if (preview is null) return null;
        if (mHeroes.PlayerStatsBuilder is not { } builder) return preview;
        // Modifiers that apply to no weapon change the hero's own stats.
        builder.ApplyModifers(builder.GetAppliedModifiers(treeNodeData, appliedTo: ""), preview.CharacterStats);
        foreach (var equipment in preview.Equipments?.Values.AsEnumerable() ?? [])
        {
            if (equipment?.WeaponStats is not { } stats) continue;
            string weapon = equipment.Slot == Gun.PrimarySlot ? LinkedMod.Primary : LinkedMod.Secondary;
            builder.ApplyModifers(builder.GetAppliedModifiers(treeNodeData, weapon), stats);
        }
        return preview;
    }

    public int GetTokenCost(IHeroConfig heroConfig)
    {
        var upgrade = GetTreeNodeForHeroLevel(heroConfig.BaseId, heroConfig.Id);
        return upgrade is null ? 0 : (int)upgrade.TreeElement.GetCurrencyPriceForType(heroConfig.UnlockToken);
    }

    public bool CanUpgrade(string baseId, bool checkCurrency)
    {
        if (GetNextUpgrade(baseId) is not { } next) return false;
        if (!checkCurrency) return true;
        int tokens = mHeroes.ItemInventory?.GetWalletValue(next.Configuration.UnlockToken) ?? 0;
        return GetTokenCost(next.Configuration) <= tokens;
    }

    public bool CanPurchase(UpgradeTreeNodeData config, string baseHeroId)
    {
        if (mHeroes.ItemInventory is not { } items) return false;
        if (!IsUpgradeUnlocked(config, baseHeroId) || items.IsItemOwned(config.Id)) return false;
        return (config.TreeElement.Currencies ?? []).TrueForAll(price => price.Value <= items.GetWalletValue(price.Type));
    }

    public UpgradeTreeNodeData? GetNextStep(string baseHeroId)
    {
        if (GetCurrentUpgradeLevel(baseHeroId)?.Configuration is not { } hero) return null;
        var steps = GetProgressionPath(baseHeroId)?.Nodes;
        return steps?.Find(step => !IsUpgradeClaimed(step!.Value, hero) && IsUpgradeUnlocked(step.Value, baseHeroId))?.Value;
    }

    public bool CanTakeStep(string baseHeroId)
    {
        if (!CanUpgrade(baseHeroId, checkCurrency: true)) return false;
        return GetNextStep(baseHeroId) is { } step && CanPurchase(step, baseHeroId);
    }

    public Graph<UpgradeTreeNodeData>? GetProgressionPath(string baseHeroId)
    {
        if (mData.TreeElements.GetValueOrDefault(baseHeroId) is not { } tree || GetCurrentUpgradeLevel(baseHeroId) is not { } hero) return null;
        if (mData.GetTreeElement(baseHeroId, hero.Configuration.Id) is not { } levelElement) return null;
        var steps = MakeSteps(tree, levelElement, hero.Configuration.Level);
        MarkOwnedFromLevel(steps, levelElement.Id);
        var path = new Graph<UpgradeTreeNodeData>();
        foreach (var step in steps)
            if (step.Value.ConfigElement.IsRequired) path.AddNode(step);
        return path;
    }

    /// <summary>Makes a step for each upgrade of the tree, connected to those that follow it, and marks which ones are unlocked or owned.</summary>
    /// <param name="levelElement">The upgrade that leads to the hero's level.</param>
    List<GraphNode<UpgradeTreeNodeData>> MakeSteps(Dictionary<string, UpgradeTreeElement> tree, UpgradeTreeElement levelElement, int level)
    {
        // The latest bought upgrade that leads to others. It unlocks those that follow it. Until one is found, the upgrade of the hero's level stands in.
        var current = levelElement;
        var steps = new List<GraphNode<UpgradeTreeNodeData>>();
        foreach (var element in tree.Values)
        {
            if (MakeNode(element) is not { } node) continue;
            bool isBought = OwnsItem(element.Id);
            if (isBought && element.NextElements is not null) current = element;
            node.IsUnLocked = IsUnlocked(node, current, level);
            // An unlocked upgrade that doesn't follow the current one has already been passed.
            bool isPassed = node.IsUnLocked && current.NextElements?.Contains(element.NodeId) == false;
            node.IsOwned = isBought || isPassed;
            var step = new GraphNode<UpgradeTreeNodeData>(node);
            steps.Add(step);
            foreach (var key in element.NextElements ?? [])
            {
                if (MakeNode(tree.GetValueOrDefault(key)) is not { } next) continue;
                next.IsUnLocked = IsUnlocked(next, current, level);
                step.Neighbors!.Add(new GraphNode<UpgradeTreeNodeData>(next));
            }
        }
        return steps;
    }

    /// <summary>
    /// Marks the upgrades from the hero's level on as owned, up to the next required one that the player really owns. Does nothing if the player owns the
    /// item of that level, or a required upgrade before it. So for a locked hero, the whole path counts as owned, and there is no next step.
    /// </summary>
    void MarkOwnedFromLevel(List<GraphNode<UpgradeTreeNodeData>> steps, string levelId)
    {
        if (OwnsItem(levelId)) return;
        var beforeFirstBought = steps.TakeWhile(step => !(step.Value.ConfigElement.IsRequired && OwnsItem(step.Value.Id)));
        var fromLevelOn = beforeFirstBought.SkipWhile(step => step.Value.Id != levelId);
        foreach (var step in fromLevelOn)
        {
            step.Value.IsUnLocked = true;
            step.Value.IsOwned = true;
            foreach (var next in step.Neighbors!) next!.Value.IsUnLocked = true;
        }
    }

    public bool IsUpgradeUnlocked(UpgradeTreeNodeData config, string baseHeroId)
    {
        if (GetCurrentUpgradeLevel(baseHeroId) is not { } hero || Inventory?.IsHeroUnlocked(hero.Configuration) != true) return false;
        if (config.IsMajor) return hero.Configuration.Level >= config.TreeElement.HeroLevel || config.IsUnLocked;
        return config.IsUnLocked || OwnsItem(config.Id);
    }

    public bool IsUpgradeClaimed(UpgradeTreeNodeData config, IHeroConfig heroConfig)
    {
        if (config.IsMajor && config.TreeElement.HeroLevel == heroConfig.Level) return true;
        if (config.ConfigElement.IsRequired && IsOfEarlierLevel(config.TreeElement, heroConfig.Level)) return true;
        return OwnsItem(config.Id) || config.IsOwned;
    }

    bool IsUnlocked(UpgradeTreeNodeData node, UpgradeTreeElement current, int level)
    {
        var element = node.TreeElement;
        bool isCurrentLevel = element.HeroLevel == level && node.IsMajor;
        bool followsCurrent = current.NextElements?.Contains(element.NodeId) == true;
        return isCurrentLevel || IsOfEarlierLevel(element, level) || followsCurrent || OwnsItem(element.Id);
    }

    /// <summary>Whether an upgrade belongs to a level before this one. An upgrade for which the file names no level has level 0, and doesn't count.</summary>
    static bool IsOfEarlierLevel(UpgradeTreeElement element, int level) => element.HeroLevel >= 1 && element.HeroLevel < level;

    /// <summary>Whether the player has the item of an upgrade. Some upgrades count as owned without it: see <see cref="MarkOwnedFromLevel"/>.</summary>
    bool OwnsItem(string itemId) => mHeroes.ItemInventory?.IsItemOwned(itemId) ?? false;

    UpgradeTreeNodeData? MakeNode(UpgradeTreeElement? element)
    {
        if (element is null || mData.Configs.GetValueOrDefault(element.UpgradeId) is not { } config) return null;
        return new(element, config, GetModsForProgressionConfig(element));
    }

    /// <summary>
    /// Called after each successful sync of configuration files. If the upgrades or the heroes were among them, also syncs and loads the heroes' upgrade trees.
    /// </summary>
    void OnConfigSyncDone(Dictionary<string, string> versions)
    {
        if (!versions.ContainsKey(HeroProgressionData.ROOT_KEY) && !versions.ContainsKey("heros")) return;
        var heroes = mHeroes.HeroConfiguration.GetSupportedHeros();
        var trees = heroes.ToDictionary(hero => hero.BaseId, _ => HeroProgressionData.VERSION_LABEL);
        VLSDKManager.Instance.SyncGameConfigs(kFolder, trees, callback: null, onSyncDone: _ => mData.Load(heroes));
    }
}
