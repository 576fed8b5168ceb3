using Api;
using Protocol;

namespace Server;

/// <summary>The row of slots for crates that players win in matches: which crate comes next, when it opens and what it contains.</summary>
public sealed class Crates(CrateRules rules, CrateRow row, Catalogue catalogue, Random chance)
{
    /// <summary>Task that counts the video ads that have shortened the wait for one crate.</summary>
    public const string kSpeedUpTask = "TSK-BC-SP-AD";

    /// <summary>Seconds by which a client may ask for a crate too early, since it counts in whole seconds.</summary>
    const int kRoundingSeconds = 2;

    /// <summary>Greatest number of draws for the heroes of one crate. If these don't bring enough, the crate has fewer heroes than planned.</summary>
    const int kMaxDraws = 50;

    public CrateRules Rules { get; } = rules;
    public int Slots => row.Slots;

    /// <summary>Puts the next crate of the player's sequence into a free slot.</summary>
    /// <returns>The slot's index and the crate. If the row is full, the slot is null, and the player doesn't get the crate.</returns>
    public (int? Slot, string Crate) Win(GameRecord game)
    {
        // Only the first crates have fixed contents. -1 stands for all others.
        var firstIndex = game.CrateLuck.Won < Rules.First.Count ? game.CrateLuck.Won : -1;
        var crate = Next(game);
        var free = game.Slots.FindIndex(slot => slot.IsFree);
        if (free < 0)
            return (null, crate);

        game.CrateLuck.Won++;
        var slot = game.Slots[free];
        slot.Crate = crate;
        slot.First = firstIndex;
        // FixedContentsOf looks the contents up by slot.First.
        slot.Duration = FixedContentsOf(slot)?.Seconds ?? Rules.Contents[crate].UnlockSeconds;
        return (free, crate);
    }

    /// <summary>The crate that the player's next win brings.</summary>
    public string Next(GameRecord game) =>
        game.CrateLuck.Won < Rules.First.Count ? Rules.First[game.CrateLuck.Won].Crate : InCycle(game.CrateLuck.Won - Rules.First.Count);

    public ErrorCode StartUnlock(GameRecord game, int index, string crate, long now)
    {
        if (SlotWith(game, index, crate) is not { } slot)
            return ErrorCode.PlayerClaimInvalidItem;
        if (!CanUnlock(game, slot, now))
            return ErrorCode.PlayerClaimLockedItem;
        slot.AvailableAt = now + slot.Duration;
        Tasks.Renew(game, kSpeedUpTask);
        return ErrorCode.Success;
    }

    /// <summary>Empties a slot with a ready crate and returns the contents.</summary>
    public ErrorCode Open(GameRecord game, int index, string crate, long now, out List<Goods> contents)
    {
        contents = [];
        if (SlotWith(game, index, crate) is not { } slot)
            return ErrorCode.PlayerClaimInvalidItem;
        if (!slot.IsReady(now + kRoundingSeconds))
            return ErrorCode.PlayerClaimLockedItem;
        contents = FixedContentsOf(slot) is { } fixedContents ? [.. fixedContents.Rewards] : Draw(game, slot.Crate);
        slot.Clear();
        return ErrorCode.Success;
    }

    /// <summary>The slot if it holds the given crate, or any crate if none is given; otherwise null.</summary>
    public static CrateSlot? SlotWith(GameRecord game, int index, string crate = "")
    {
        if (index < 0 || index >= game.Slots.Count)
            return null;
        var slot = game.Slots[index];
        var isExpected = crate == "" || slot.Crate == crate;
        return !slot.IsFree && isExpected ? slot : null;
    }

    /// <summary>Whether opening the crate early is free, as for some of the first crates.</summary>
    public bool OpensEarlyForFree(CrateSlot slot) => FixedContentsOf(slot) is { Free: true };

    public static long SecondsLeft(CrateSlot slot, long now) =>
        slot.AvailableAt == CrateSlot.kLocked ? slot.Duration : Math.Max(0, slot.AvailableAt - now);

    public IEnumerable<BattlecaseItem> Row(GameRecord game, long now) => game.Slots.Select(slot => new BattlecaseItem
    {
        ItemId = slot.Crate,
        AvailabilityTime = slot.AvailableAt,
        Duration = slot.Duration,
        CanUnlock = CanUnlock(game, slot, now),
        DataAsJson = DataOf(slot),
    });

    string DataOf(CrateSlot slot)
    {
        if (slot.IsFree)
            return "";
        return Json.Write(new Dictionary<string, object> { ["gold"] = GoldIn(slot), ["isFree"] = OpensEarlyForFree(slot) });
    }

    /// <summary>Draws the contents of a crate at random. The first crates that a player wins aren't drawn, but have fixed contents.</summary>
    public List<Goods> Draw(GameRecord game, string crate)
    {
        var promise = catalogue.PromiseOf(crate);
        var drawn = new List<Goods>();
        if (promise.Gold > 0)
            drawn.Add(new Goods("gold", promise.Gold));
        if (promise.Gems > 0)
            drawn.Add(new Goods("gem", promise.Gems));
        drawn.AddRange(DrawTokens(game, promise, Rules.Contents[crate].Stacks));
        if (chance.NextDouble() < Rules.Contents[crate].ExtraItemChance && DrawExtraItem(game) is { } extra)
            drawn.Add(new Goods(extra, 1));
        return drawn;
    }

    bool CanUnlock(GameRecord game, CrateSlot slot, long now)
    {
        var isLocked = !slot.IsFree && slot.AvailableAt == CrateSlot.kLocked;
        if (!isLocked)
            return false;
        // A crate that is about to be ready doesn't count any more, since the client may already show it as ready.
        var unlocking = game.Slots.Count(other => other.IsUnlocking(now + kRoundingSeconds));
        return unlocking < Rules.UnlockAtOnce;
    }

    /// <summary>
    /// The fixed contents of one of the first crates; null if the contents are drawn, or if the table has become shorter since the crate was won.
    /// </summary>
    FirstCrate? FixedContentsOf(CrateSlot slot) => Rules.First.ElementAtOrDefault(slot.First);

    int GoldIn(CrateSlot slot) => FixedContentsOf(slot) is { } fixedContents
        ? fixedContents.Rewards.Where(goods => goods.Id == "gold").Sum(goods => goods.Quantity)
        : catalogue.PromiseOf(slot.Crate).Gold;

    /// <summary>
    /// Type of a crate that is won after the first ones. The types repeat in a cycle. In one of every <see cref="CrateRules.IconicEvery"/> rounds of the cycle,
    /// the last crate is an iconic one.
    /// </summary>
    /// <param name="number">Number of the crate, counted from 0 after the first ones.</param>
    string InCycle(int number)
    {
        var (round, position) = Math.DivRem(number, Rules.Cycle.Count);
        var isIconic = position == Rules.Cycle.Count - 1 && (round + 1) % Rules.IconicEvery == 0;
        return isIconic ? "crate_iconic" : Rules.Cycle[position];
    }

    List<Goods> DrawTokens(GameRecord game, CratePromise promise, int maxStacks)
    {
        var stacks = new List<Stack>();
        if (OverdueHero(game) is { } due)
            stacks.Add(due);
        foreach (var (rarity, fewest) in promise.Guaranteed)
            if (stacks.Count < maxStacks && DrawHero(game, rarity, stacks) is { } stack)
                stacks.Add(stack with { Fewest = Math.Max(stack.Fewest, fewest) });
        // A rarity without heroes left is drawn again. If there are too few heroes, there are fewer stacks.
        for (var draws = 0; stacks.Count < maxStacks && draws < kMaxDraws; draws++)
        {
            var rarity = chance.Pick(promise.Shares, share => share.Value.Chance).Key;
            if (DrawHero(game, rarity, stacks) is { } stack)
                stacks.Add(stack);
        }
        return Distribute(promise.Cards, stacks);
    }

    /// <summary>The next locked hero, if the player has opened enough crates without a new one; otherwise null.</summary>
    Stack? OverdueHero(GameRecord game)
    {
        if (NextLockedHero(game) is not { } next)
            return null;
        var cratesNeeded = Rules.NewHeroAfterCrates.GetValueOrDefault(next.Rarity, int.MaxValue);
        return game.CrateLuck.SinceNewHero >= cratesNeeded ? StackOf(game, next.Hero, next.Rarity) : null;
    }

    /// <summary>The first hero that the player doesn't have yet, beginning with the most common rarity; null if the player has all.</summary>
    (string Hero, string Rarity)? NextLockedHero(GameRecord game)
    {
        // The content lists the rarities from common to iconic.
        foreach (var (rarity, heroes) in row.HeroesByShare)
            if (heroes.FirstOrDefault(hero => !HeroRules.IsUnlocked(game, hero)) is { } locked)
                return (locked, rarity);
        return null;
    }

    Stack? DrawHero(GameRecord game, string rarity, List<Stack> taken)
    {
        var remaining = row.HeroesByShare[rarity].Where(hero => taken.TrueForAll(stack => stack.Hero != hero)).ToList();
        return remaining.Count == 0 ? null : StackOf(game, chance.Pick(remaining, hero => DrawWeightOf(game, hero)), rarity);
    }

    Stack StackOf(GameRecord game, string hero, string rarity)
    {
        var fewest = HeroRules.IsUnlocked(game, hero) ? 1 : Rules.NewHeroTokens.Fewest;
        return new(hero, Rules.StackWeight[rarity], fewest);
    }

    /// <summary>How likely the hero is to be drawn, compared with others of the same rarity.</summary>
    double DrawWeightOf(GameRecord game, string hero) => HeroRules.LevelOf(game, hero) switch
    {
        0 => Rules.NewHeroWeight,
        HeroRules.kTopLevel => Rules.MaxedHeroWeight,
        _ => Rules.KnownHeroWeight,
    };

    /// <summary>Distributes the cards among heroes by weight. The total is always the number of cards that the shop promises.</summary>
    List<Goods> Distribute(int cards, List<Stack> stacks)
    {
        var spare = Math.Max(0, cards - stacks.Sum(stack => stack.Fewest));
        var totalWeight = stacks.Sum(stack => stack.Weight);
        var amounts = stacks.ConvertAll(stack => stack.Fewest + (int)(spare * stack.Weight / totalWeight));
        // Cards that are left over because of rounding go to the heaviest stack.
        var heaviest = stacks.IndexOf(stacks.MaxBy(stack => stack.Weight)!);
        amounts[heaviest] += cards - amounts.Sum();
        return stacks.Select((stack, i) => new Goods(catalogue.FindHero(stack.Hero)!.Token, amounts[i])).ToList();
    }

    string? DrawExtraItem(GameRecord game)
    {
        var usable = row.ExtraItems.Where(item => !game.Owns(item) && catalogue.Find(item)!.For.All(hero => HeroRules.IsUnlocked(game, hero))).ToList();
        return usable.Count == 0 ? null : usable[chance.Next(usable.Count)];
    }

    /// <summary>The cards of one hero in a crate.</summary>
    /// <param name="Weight">Weight by which the cards are distributed among the stacks.</param>
    /// <param name="Fewest">The smallest number of cards that the stack may get.</param>
    sealed record Stack(string Hero, double Weight, int Fewest);
}
