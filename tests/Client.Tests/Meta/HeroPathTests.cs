/*
 * Tests how a hero's upgrade path, level costs and stats follow from what the player owns, using
 * HeroService and HeroProgression on top of the nested PlayerItems. The constructor links the two
 * services and hands the hero service a PlayerItems object that each test then changes. Changed
 * items, mods and unlocked heroes are followed by a Refresh of the current hero inventory, while
 * token and gold amounts are set without one. The tests then ask the progression or the Hero
 * property again and compare ids, prices or stat values.
 */
using System.Globalization;
using Api;
using VelMora.Core.Models;
using HeroWeapon = Protocol.Rooms.HeroWeapon;

namespace Client.Tests;

/// <summary>Tests heroes and their upgrades.</summary>
public sealed class HeroPathTests : IDisposable
{
    /// <summary>
    /// Base id of the hero. A number after it names a level, as in IGS-1-2, while MIN, MAJ or EXT
    /// with a number names an upgrade.
    /// </summary>
    const string kHero = "IGS-1";

    readonly TestGame mGame = new();
    readonly PlayerItems mItems = new();
    readonly HeroService mHeroes;
    readonly HeroProgression mProgression;

    public HeroPathTests()
    {
        GameElementManager.Load();
        mHeroes = new HeroService(new SkinManager(PurchaseManager.Instance, dataTracker: null));
        mProgression = new HeroProgression(mHeroes, dataTracker: null);
        // The builder takes GetMod from the progression, and the progression takes the hero
        // service, so the builder can be added only once both exist.
        mHeroes.AddBuilder(new PlayerStatsBuilder(mProgression.GetMod));
        mHeroes.AddInventory(mItems);
    }

    public void Dispose() => mGame.Dispose();

    /// <summary>The hero at its current level.</summary>
    IPlayerHero Hero => mProgression.GetCurrentUpgradeLevel(kHero)!;

    /// <summary>Replaces the items that the player owns.</summary>
    void Own(List<string> items)
    {
        // The whole list is replaced, so WPN-1-1 from the starting items is gone unless it is
        // passed again. The hero's level must come first, because PlayerItems reports the first
        // entry as the equipped hero.
        mItems.Owned = items;
        mHeroes.CurrentHeroInventory!.Refresh();
    }

    /// <param name="level">Id of the hero's level.</param>
    /// <param name="taken">Ids of the upgrades that the player owns.</param>
    /// <param name="open">Ids of the next step and of the extras that can be bought, which are marked with "+".</param>
    [Theory]
    [InlineData("IGS-1-1", "", "IGS-1-MIN-1")]
    [InlineData("IGS-1-1", "IGS-1-MIN-1", "IGS-1-MIN-2")]
    [InlineData("IGS-1-1", "IGS-1-MIN-1 IGS-1-MIN-2 IGS-1-MIN-3", "IGS-1-MAJ-2")]
    [InlineData("IGS-1-2", "IGS-1-MIN-1 IGS-1-MIN-2 IGS-1-MIN-3", "IGS-1-MIN-4 +IGS-1-EXT-1")]
    [InlineData("IGS-1-2", "IGS-1-MIN-1 IGS-1-MIN-2 IGS-1-MIN-3 IGS-1-EXT-1", "IGS-1-MIN-4")]
    public void The_upgrade_path_offers_one_next_step_and_the_extras_of_reached_levels(string level, string taken, string open)
    {
        Own([level, .. taken.Split(' ')]);
        var steps = mProgression.GetProgressionPath(kHero)!.Nodes;
        // ToList builds the rows once, since they are read three times below: for the next step,
        // for the extras and for the count.
        var rows = steps.Select((step, i) => UpgradeRow.Make(mProgression, step!, Hero, index: i, level: 0)).ToList();

        var next = rows.Where(row => row.IsCurrent).Select(row => row.Node.TreeElement.NodeId);
        // Extras count only on claimed rows, and those already owned drop out. With the first
        // three MIN steps, IGS-1-EXT-1 is missing at level 1, appears at level 2, and disappears
        // once it is owned.
        var extras = rows.Where(row => row.IsClaimed)
            .SelectMany(row => row.Extras)
            .Where(extra => !mProgression.IsUpgradeClaimed(extra, Hero.Configuration))
            .Select(extra => "+" + extra.TreeElement.NodeId);

        Assert.Equal(open.Split(' '), next.Concat(extras));
        // All upgrades of the hero except the extras, which have no rows of their own.
        Assert.Equal(37, rows.Count);
    }

    [Theory]
    [InlineData("IGS-1-1")]
    [InlineData("IGS-1-3")]
    public void A_hero_is_played_at_the_level_that_is_owned(string level)
    {
        // The level is the only item owned, so level 3 must work without levels 1 and 2 in the
        // list.
        Own([level]);
        Assert.Equal(level, Hero.Configuration.Id);
    }

    [Theory]
    [InlineData(-1, false)]
    [InlineData(0, true)]
    public void A_level_needs_all_its_tokens_and_no_more(int spare, bool isEnough)
    {
        // The cost is read from the progression, so spare is the exact distance from it: -1 is one
        // token short and 0 is just enough. Gold stays null, so the wallet returns this number for
        // every key.
        mItems.Tokens = mProgression.GetTokenCost(mProgression.GetNextUpgrade(kHero)!.Configuration) + spare;
        Assert.Equal(isEnough, mProgression.CanUpgrade(kHero, checkCurrency: true));
    }

    [Theory]
    [InlineData("IGS-1-1", "", "IGS-1-MIN-1", -1, false)]
    [InlineData("IGS-1-1", "", "IGS-1-MIN-1", 0, true)]
    [InlineData("IGS-1-2", "IGS-1-MIN-1 IGS-1-MIN-2 IGS-1-MIN-3", "IGS-1-MIN-4", -1, false)]
    public void A_step_of_the_upgrade_path_needs_its_whole_price(string level, string taken, string next, int spare, bool isEnough)
    {
        Own([level, .. taken.Split(' ')]);
        var step = mProgression.GetProgressionPath(kHero)!.Nodes.First(node => node!.Value.Id == next)!.Value;
        // Gold is null, so this number serves as both cards and gold. For IGS-1-MIN-1 at 20 gold,
        // one short leaves 19, which still covers the 8 cards of level 2, so the gold alone
        // decides the result.
        mItems.Tokens = (int)step.CurrentPrice + spare;
        Assert.Equal(isEnough, mProgression.CanTakeStep(kHero));
    }

    /// <summary>Level 2 needs 8 cards, and IGS-1-MIN-1, the first step towards it, costs 20 gold.</summary>
    [Theory]
    [InlineData(8, 20, true)]
    [InlineData(7, 20, false)]
    [InlineData(8, 19, false)]
    public void A_hero_can_level_up_with_the_cards_of_the_level_and_the_gold_of_the_step_before_it(int cards, int gold, bool isReady)
    {
        Own(["IGS-1-1"]);
        mItems.Tokens = cards;
        // Setting Gold separates it from Tokens, so one can fall short while the other suffices: 7
        // cards with 20 gold fail, and so do 8 cards with 19 gold.
        mItems.Gold = gold;
        // Makes sure that the gold amounts are measured against the step whose price they were
        // chosen for.
        Assert.Equal("IGS-1-MIN-1", mProgression.GetNextStep(kHero)!.Id);
        Assert.Equal(isReady, mProgression.CanTakeStep(kHero));
    }

    [Fact]
    public void The_preview_of_an_upgrade_step_shows_the_damage_it_gives_in_a_match()
    {
        var step = mProgression.GetProgressionPath(kHero)!.Nodes.First(node => node!.Value.Id == "IGS-1-MIN-1")!.Value;
        // The preview must be taken before the mod is added, because it is compared below with the
        // hero that really has the mod.
        var promised = mProgression.GetNextUpgrade(Hero, step)!;
        Assert.Equal(72, Hero.ToPlayerConfig().WeaponConfig!.BulletConfig!.Damage);

        // Puts the player in the state after buying the step. 72 * 1.03 is 74.16, which the match
        // configuration gives as 74.
        mItems.Mods!.Add(new ModItem { ItemId = "IGW-DMG", AppliedTo = "WPN-1-1", Quantity = 3 });
        mHeroes.CurrentHeroInventory!.Refresh();

        // 3 % more than 72
        Assert.Equal(74, Hero.ToPlayerConfig().WeaponConfig!.BulletConfig!.Damage);
        Assert.Equal(DamageOf(promised, 0), DamageOf(Hero, 0));
        Assert.Equal(DamageOf(promised, 1), DamageOf(Hero, 1));

        static float DamageOf(IPlayerHero hero, int weapon) => hero.GetWeaponEquipment(weapon).WeaponStats!.GetStat(StatId.DAMAGE).Value;
    }

    [Theory]
    [InlineData("IGS-1-2", null, StatId.HEALTHREGEN, "+20%")]
    [InlineData("IGS-1-3", null, StatId.ABILITYTIMER, "+10%")]
    [InlineData("IGS-1-5", 1, StatId.DAMAGE, "+10%")]
    [InlineData("IGS-1-9", 0, StatId.DAMAGE, "+3%")]
    public void The_first_upgrade_of_a_stat_raises_its_value_by_the_stated_percentage(string level, int? weapon, string stat, string gain)
    {
        // Only the current level is owned and no mods are applied, so the two heroes compared
        // below differ by one level.
        Own([level]);
        var next = mProgression.GetNextUpgrade(Hero.BaseId)!;
        // The stated text comes from the tree node of the next level, and the line below works out
        // the gain from the stat values. Both must equal the expected text, so neither can drift
        // from the other.
        Assert.Equal(gain, mProgression.GetTreeNodeForHeroLevel(kHero, next.Configuration.Id)!.FirstMod!.Value.Amount);
        Assert.Equal(gain, $"+{HeroLook.Gain(ValueOf(Hero), ValueOf(next))}%");

        float ValueOf(IPlayerHero hero)
        {
            // A null weapon selects the hero's own stats. A number, including 0, selects the
            // weapon in that slot.
            var stats = weapon is { } slot ? hero.GetWeaponEquipment(slot).WeaponStats! : hero.CharacterStats;
            return stats.GetStat(stat).Value;
        }
    }

    [Fact]
    public void The_range_upgrade_of_a_weapon_makes_its_bullets_fly_farther_in_a_match()
    {
        float usual = LifetimeOf(new());
        // At the same speed, a bullet that lives 13 % longer flies 13 % farther, so the range is
        // checked through the lifetime.
        Assert.Equal(usual * 1.13f, LifetimeOf(new() { Farther = 0.13f }), 0.0001f);

        float LifetimeOf(HeroWeapon weapon)
        {
            var hero = mHeroes.BuildPlayerHero("IGS-1-1", skinId: "", itemInventory: null)!;
            PWDemoCharachterSwitcher.SetWeaponStats(weapon, slot: 0, hero);
            return hero.ToPlayerConfig().WeaponConfig!.BulletConfig.Lifetime;
        }
    }

    [Fact]
    public void New_heroes_are_announced_once_and_already_unlocked_ones_never()
    {
        // IGS-1 was unlocked before the inventory was added, so it doesn't count as new.
        Assert.Empty(mHeroes.CurrentHeroInventory!.TakeNewHeroes());
        mItems.Unlocked.Add("IGS-8");
        mHeroes.CurrentHeroInventory.Refresh();
        Assert.Equal(["IGS-8"], mHeroes.CurrentHeroInventory.TakeNewHeroes());
        // Without this second refresh, the last check would only show that taking the heroes
        // empties the list. With it, IGS-8 is still unlocked and must not be found new again.
        mHeroes.CurrentHeroInventory.Refresh();
        Assert.Empty(mHeroes.CurrentHeroInventory.TakeNewHeroes());
    }

    /// <summary>
    /// Adding up matters: 0.1 and 0.2 give a factor of 1.3, while applying them one after the other
    /// would give 1.32. The first case would then end at 72.6 instead of 71.5. PercentMultiplier is
    /// used as the factor itself, so 0.5 halves the value.
    /// </summary>
    [Theory]
    [InlineData("Flat:10 PercentAdd:0.1 PercentAdd:0.2 PercentMultiplier:0.5", 71.5)] // (100 + 10) * 1.3 * 0.5
    [InlineData("PercentSubtract:0.1 PercentSubtract:0.2", 130)] // despite their name, these raise the value too
    [InlineData("PercentAdd:0.1 Flat:10 PercentAdd:0.1", 132)] // (100 * 1.1 + 10) * 1.1
    public void Consecutive_percentage_modifiers_are_added_up_before_they_apply(string mods, float expected)
    {
        var stat = new Stat(StatId.HEALTH, 100);
        foreach (string mod in mods.Split(' '))
        {
            string[] parts = mod.Split(':');
            var type = Enum.Parse<ModType>(parts[0]);
            // The invariant culture keeps "0.1" readable on machines that use a decimal comma.
            float value = float.Parse(parts[1], CultureInfo.InvariantCulture);
            stat.AddModifier(new Change(type, value));
        }
        Assert.Equal(expected, stat.Value, 0.001f);
    }

    sealed record Change(ModType ModType, float Value) : IStatModifier
    {
        public int Order => (int)ModType;
        public ModElement modElement { get; } = new();
    }

    sealed class PlayerItems : IPlayerItemInventory
    {
        public List<string> Owned { get; set; } = ["IGS-1-1", "WPN-1-1"];
        public List<string> Unlocked { get; } = [kHero];
        public List<ModItem>? Mods { get; } = [];
        public int Tokens { get; set; }

        /// <summary>Gold in the wallet. If null, it is as much as <see cref="Tokens"/>.</summary>
        public int? Gold { get; set; }
        public bool IsItemOwned(string id) => Owned.Contains(id);
        public bool IsItemUnlocked(string id) => Unlocked.Contains(id);
        public EquippedItem? GetEquippedItemWithSlot(string slot) => slot == "hero" ? new EquippedItem { ItemId = Owned[0] } : null;
        /// <summary>
        /// The query is lazy, so it reads the list when it is enumerated, including mods added
        /// after the call.
        /// </summary>
        public IEnumerable<ModItem>? GetModsAppliedTo(string itemId) => Mods!.Where(mod => mod.AppliedTo == itemId);
        public int GetWalletValue(string key)
        {
            // A Gold of 0 still counts as set. Only null falls through to Tokens.
            if (key == "gold" && Gold is { } gold) return gold;
            return Tokens;
        }
        /// <summary>
        /// Stays false even after a test adds to Mods, so upgrades count as owned here through
        /// Owned.
        /// </summary>
        public bool IsModApplied(string modId, string appliedToId) => false;
    }
}
