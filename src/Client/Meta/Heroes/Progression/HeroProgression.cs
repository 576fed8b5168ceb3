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

    public IPlayerHero? GetNextUpgrade(string baseId, int currentLevel) => BuildHeroAfter(baseId, currentLevel);

    public IPlayerHero? GetNextUpgrade(string baseId)
    {
        if (GetCurrentUpgradeLevel(baseId) is not { } current) return null;
        int level = current.Configuration.Level;
        if (mHeroes.HeroConfiguration.GetNextHeroLevel(baseId, level) is not { } next) return null;
        var upgrade = GetTreeNodeForHeroLevel(baseId, next.Id);
        return upgrade is null ? BuildHeroAfter(baseId, level) : BuildPreview(current, upgrade);
    }

    public IPlayerHero? GetNextUpgrade(IPlayerHero currentUpgrade, UpgradeTreeNodeData treeNodeData) => BuildPreview(currentUpgrade, treeNodeData);

    /// <summary>Builds the hero at the level that follows the given one, without the stat change that comes with it; null if there is none.</summary>
    IPlayerHero? BuildHeroAfter(string baseId, int level)
    {
        if (mHeroes.HeroConfiguration.GetNextHeroLevel(baseId, level) is not { } next) return null;
        if (mHeroes.HeroConfiguration.GetHeroDataWithBaseId(baseId) is not { } hero) return null;
        return mHeroes.BuildPlayerHero(new HeroConfig(hero, next), mHeroes.ItemInventory);
    }

    /// <summary>
    /// Builds the hero as it would be after an upgrade: with the changed stats and, unless it has reached the highest level, one level higher.
    /// </summary>
    IPlayerHero? BuildPreview(IPlayerHero current, UpgradeTreeNodeData upgrade)
    {
        int level = current.Configuration.Level;
        // A hero at the highest level keeps it. BuildHeroAfter only builds following levels, so it is called with the level below.
        var preview = BuildHeroAfter(current.BaseId, level) ?? BuildHeroAfter(current.BaseId, level - 1);
        if (preview is not null) ApplyMods(upgrade, preview);
        return preview;
    }

    /// <summary>Changes the stats of the hero and the hero's weapons as the upgrade would.</summary>
    void ApplyMods(UpgradeTreeNodeData upgrade, IPlayerHero hero)
    {
        if (mHeroes.PlayerStatsBuilder is not { } builder) return;
        // Modifiers that apply to no weapon change the hero's own stats.
        builder.ApplyModifers(builder.GetAppliedModifiers(upgrade, appliedTo: ""), hero.CharacterStats);
        foreach (var equipment in hero.Equipments?.Values.AsEnumerable() ?? [])
        {
            if (equipment?.WeaponStats is not { } stats) continue;
            string weapon = equipment.Slot == Gun.PrimarySlot ? LinkedMod.Primary : LinkedMod.Secondary;
            builder.ApplyModifers(builder.GetAppliedModifiers(upgrade, weapon), stats);
        }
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
        // The latest upgrade in the loop so far that the player owns and that other upgrades follow; null if there is none yet.
        UpgradeTreeElement? lastBought = null;
        var steps = new List<GraphNode<UpgradeTreeNodeData>>();
        // The file of the tree lists the upgrades in the order of the path.
        foreach (var element in tree.Values)
        {
            if (MakeNode(element) is not { } upgrade) continue;
            if (OwnsItem(element.Id) && element.NextElements is not null) lastBought = element;
            // The upgrades that follow this one are unlocked.
            var current = lastBought ?? levelElement;
            SetState(upgrade, current, level);
            var step = new GraphNode<UpgradeTreeNodeData>(upgrade);
            AddFollowing(step, tree, current, level);
            steps.Add(step);
        }
        return steps;
    }

    /// <summary>Marks whether an upgrade is unlocked, and whether it counts as owned.</summary>
    void SetState(UpgradeTreeNodeData upgrade, UpgradeTreeElement current, int level)
    {
        upgrade.IsUnLocked = IsUnlockedOnPath(upgrade, current, level);
        upgrade.IsOwned = IsPassed(upgrade, current, level) || OwnsItem(upgrade.Id);
    }

    /// <summary>Whether an upgrade counts as owned even if it was never bought, since the hero's level includes it and it isn't a next step.</summary>
    static bool IsPassed(UpgradeTreeNodeData upgrade, UpgradeTreeElement current, int level)
    {
        // If there are no next steps, only bought upgrades count.
        if (current.NextElements is not { } nextSteps) return false;
        bool isNextStep = nextSteps.Contains(upgrade.TreeElement.NodeId);
        return IsIncludedIn(upgrade, level) && !isNextStep;
    }

    /// <summary>Connects a step to the upgrades that follow it in the tree, and marks which of these are unlocked.</summary>
    void AddFollowing(GraphNode<UpgradeTreeNodeData> step, Dictionary<string, UpgradeTreeElement> tree, UpgradeTreeElement current, int level)
    {
        foreach (var key in step.Value.TreeElement.NextElements ?? [])
        {
            if (MakeNode(tree.GetValueOrDefault(key)) is not { } next) continue;
            next.IsUnLocked = IsUnlockedOnPath(next, current, level);
            step.Neighbors!.Add(new GraphNode<UpgradeTreeNodeData>(next));
        }
    }

    /// <summary>
    /// If the player doesn't own the hero's level, for example because the hero is locked, marks the upgrades from that level on as owned, so that the path has
    /// no next step. If the player has bought a required upgrade, it and all after it stay as they are.
    /// </summary>
    void MarkOwnedFromLevel(List<GraphNode<UpgradeTreeNodeData>> steps, string levelId)
    {
        if (OwnsItem(levelId)) return;
        var beforeBought = steps.TakeWhile(step => !IsBoughtAndRequired(step.Value));
        var fromLevel = beforeBought.SkipWhile(step => step.Value.Id != levelId);
        foreach (var step in fromLevel)
        {
            step.Value.IsUnLocked = true;
            step.Value.IsOwned = true;
            foreach (var next in step.Neighbors!) next!.Value.IsUnLocked = true;
        }

        bool IsBoughtAndRequired(UpgradeTreeNodeData upgrade) => upgrade.ConfigElement.IsRequired && OwnsItem(upgrade.Id);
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

    /// <summary>Whether an upgrade is unlocked by the hero's level or by the upgrade before it, or has been bought.</summary>
    bool IsUnlockedOnPath(UpgradeTreeNodeData upgrade, UpgradeTreeElement current, int level)
    {
        bool followsCurrent = current.NextElements?.Contains(upgrade.TreeElement.NodeId) == true;
        return IsIncludedIn(upgrade, level) || followsCurrent || OwnsItem(upgrade.Id);
    }

    /// <summary>Whether an upgrade leads to this hero level, or belongs to an earlier one.</summary>
    static bool IsIncludedIn(UpgradeTreeNodeData upgrade, int level)
    {
        bool leadsToLevel = upgrade.IsMajor && upgrade.TreeElement.HeroLevel == level;
        return leadsToLevel || IsOfEarlierLevel(upgrade.TreeElement, level);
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
