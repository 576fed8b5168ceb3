namespace Client;

/// <summary>Calculates stats from the data of heroes and weapons and the player's upgrades.</summary>
/// <param name="getMod">Returns how an item changes a stat, by the item's id.</param>
public sealed class PlayerStatsBuilder(Func<string, ModElement?> getMod) : IPlayerStatsBuilder
{
    public IItemStats BuildCharacterStats(HeroData? heroData, IPlayerItemInventory? playerGame)
    {
        if (heroData is null) return new ItemStats();
        // POWERUPCOOLDOWN and ABILITYTIMER begin with the same value, but upgrades change only ABILITYTIMER.
        var stats = Table(
            (StatId.HEALTH, heroData.BaseMaxHealth), (StatId.HEALTHREGEN, heroData.BaseHealthRegen), (StatId.POWERUPCOOLDOWN, heroData.AbilityTimerInMs),
            (StatId.SPEED, heroData.BaseMaxSpeed), (StatId.RESPAWN_TIMER, heroData.BaseRespawnTimer), (StatId.ABILITYTIMER, heroData.AbilityTimerInMs));
        ApplyModifers(GetAppliedModifiers(heroData, playerGame, appliedWeaponId: ""), stats);
        return stats;
    }

    /// <param name="slot">Ignored, since the stats of a weapon don't depend on it.</param>
    public IItemStats BuildWeaponStats(int slot, WeaponData weaponData, HeroData heroData, IPlayerItemInventory? playerGame)
    {
        var bullet = weaponData.BulletData ?? new BulletData();
        // Lifetime and duration begin with the same value, but different upgrades change them.
        var stats = Table(
            (StatId.DAMAGE, bullet.Damage), (StatId.SPEED, bullet.Speed), (StatId.LIFETIME, bullet.Lifetime), (StatId.DURATION, bullet.Lifetime),
            (StatId.RANGE, bullet.Lifetime * bullet.Speed), (StatId.MAG_SIZE, weaponData.magazineSize), (StatId.MAX_AMMO, weaponData.maxAmmoAvailable),
            (StatId.RELOADTIME, weaponData.reloadTime), (StatId.SCAN_RADIUS, weaponData.ScanRaduis), (StatId.AMMO_PER_SHOT, weaponData.ammoConsumedPerShot),
            (StatId.BURST_LENGTH, weaponData.burstLength), (StatId.RECOIL_FORCE, weaponData.recoilForce), (StatId.INIT_AMMO_MAGS, weaponData.initalAmmoInMags),
            (StatId.SCAN_INTERVAL, weaponData.ScanInterval), (StatId.BURST_BET_SHOTS, weaponData.burstTimeBetweenShots),
            (StatId.DELAY_BEFORE_USE, weaponData.delayBeforeUse), (StatId.TIME_BETWEEN_USE, weaponData.timeBetweenUses),
            (StatId.PROJECTILE_PER_SHOT, weaponData.projectilesPerShot), (StatId.POWER_GAIN_PER_DMG, weaponData.PowerGainPerDamage),
            (StatId.REQ_POWER_GAIN, weaponData.RequiredPowerGain));
        ApplyModifers(GetAppliedModifiers(heroData, playerGame, weaponData.Id), stats);
        return stats;
    }

    public void ApplyModifers(Dictionary<string, IStatModifier>? appliedMods, IItemStats stats) => ApplyModifers(appliedMods, stats.GetAllStats());

    public void ApplyModifers(Dictionary<string, IStatModifier>? appliedMods, Dictionary<string, Stat> stats)
    {
        foreach (var (property, mod) in appliedMods ?? [])
            if (stats.TryGetValue(property, out var stat)) stat.AddModifier(mod);
    }

    public Dictionary<string, IStatModifier>? GetAppliedModifiers(HeroData heroData, IPlayerItemInventory? playerGame, string appliedWeaponId)
    {
        if (playerGame is null) return null;
        // The server adds up all upgrades of the same stat, so each stat has only one item here.
        var applied = new Dictionary<string, IStatModifier>();
        foreach (var item in playerGame.Mods ?? [])
        {
            bool isForHeroOrWeapon = item.AppliedTo == heroData.BaseId || item.AppliedTo == appliedWeaponId;
            if (isForHeroOrWeapon && getMod(item.ItemId) is { } element) applied[element.Property] = new PlayerGameStatModifier(element, item);
        }
        return applied;
    }

    public Dictionary<string, IStatModifier>? GetAppliedModifiers(UpgradeTreeNodeData? treeNodeData, string appliedTo)
    {
        if (treeNodeData is null) return null;
        var applied = new Dictionary<string, IStatModifier>();
        foreach (var mod in treeNodeData.Mods ?? [])
            if (mod.Element is { Property.Length: > 0 } element && mod.AppliedTo == appliedTo)
                applied[element.Property] = new UpgradeStatModifier(element, mod);
        return applied;
    }

    static ItemStats Table(params ReadOnlySpan<(string Id, float Value)> values)
    {
        var stats = new ItemStats();
        foreach (var (id, value) in values) stats.SetStat(id, new Stat(id, value));
        return stats;
    }
}
