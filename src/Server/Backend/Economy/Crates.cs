using Api;
using Protocol;

namespace Server;

/// <summary>The row of crates that matches fill: which comes next, when it opens and what is in it.</summary>
public sealed class Crates(CrateRules rules, CrateRow row, Catalogue catalogue, Random chance)
{
    /// <summary>Counts the clips that shorten one wait.</summary>
    public const string kSpeedUpTask = "TSK-BC-SP-AD";

    /// <summary>A client counts in whole seconds and rounds up: when it says that a wait is over, it may be this much too early.</summary>
    const int kClientAhead = 2;

    public CrateRules Rules { get; } = rules;
    public int Slots => row.Slots;

    /// <summary>Puts the next crate of the player's sequence into a free slot.</summary>
    /// <returns>The slot, or null with the crate that was missed because the row is full.</returns>
    public (int? Slot, string Crate) Win(GameRecord game)
    {
        var first = game.CrateLuck.Won < Rules.First.Count ? game.CrateLuck.Won : -1;
        var crate = Next(game);
        var free = game.Slots.FindIndex(slot => slot.IsFree);
        if (free < 0)
            return (null, crate);

        game.CrateLuck.Won++;
        var slot = game.Slots[free];
        slot.Crate = crate;
        slot.First = first;
        slot.Duration = first >= 0 ? Rules.First[first].Seconds : Rules.Contents[crate].UnlockSeconds;
        return (free, crate);
    }

    /// <summary>The crate that the next win would bring.</summary>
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

    /// <summary>Empties a ready slot and gives its contents.</summary>
    public ErrorCode Open(GameRecord game, int index, string crate, long now, out List<Goods> contents)
    {
        contents = [];
        if (SlotWith(game, index, crate) is not { } slot)
            return ErrorCode.PlayerClaimInvalidItem;
        if (!slot.IsReady(now + kClientAhead))
            return ErrorCode.PlayerClaimLockedItem;
        contents = FirstIn(slot) is { } first ? [.. first.Rewards] : Draw(game, slot.Crate);
        slot.Clear();
        return ErrorCode.Success;
    }

    public static CrateSlot? SlotWith(GameRecord game, int index, string crate = "")
    {
        if (index < 0 || index >= game.Slots.Count)
            return null;
        var slot = game.Slots[index];
        return slot.IsFree || (crate != "" && slot.Crate != crate) ? null : slot;
    }

    /// <summary>Nobody pays for hurrying along his very first crates.</summary>
    public bool IsFree(CrateSlot slot) => FirstIn(slot) is { Free: true };

    public static long SecondsLeft(CrateSlot slot, long now) =>
        slot.AvailableAt == CrateSlot.kLocked ? slot.Duration : Math.Max(0, slot.AvailableAt - now);

    public IEnumerable<BattlecaseItem> Row(GameRecord game, long now) => game.Slots.Select(slot => new BattlecaseItem
    {
        ItemId = slot.Crate,
        AvailabilityTime = slot.AvailableAt,
        Duration = slot.Duration,
        CanUnlock = CanUnlock(game, slot, now),
        DataAsJson = slot.IsFree ? "" : Json.Write(new Dictionary<string, object> { ["gold"] = GoldIn(slot), ["isFree"] = IsFree(slot) }),
    });

    /// <summary>The contents of a crate that is opened outside the row, or of a slot without fixed ones.</summary>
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

    bool CanUnlock(GameRecord game, CrateSlot slot, long now) =>
        !slot.IsFree && slot.AvailableAt == CrateSlot.kLocked && game.Slots.Count(other => other.IsUnlocking(now + kClientAhead)) < Rules.UnlockAtOnce;

    /// <summary>Null for one with drawn contents. It may have been won when the table of the first ones was longer.</summary>
    FirstCrate? FirstIn(CrateSlot slot) => Rules.First.ElementAtOrDefault(slot.First);

    int GoldIn(CrateSlot slot) => FirstIn(slot) is { } first
        ? first.Rewards.Where(goods => goods.Id == "gold").Sum(goods => goods.Quantity)
        : catalogue.PromiseOf(slot.Crate).Gold;

    string InCycle(int number)
    {
        var (round, place) = Math.DivRem(number, Rules.Cycle.Count);
        var isGrand = place == Rules.Cycle.Count - 1 && (round + 1) % Rules.IconicEvery == 0;
        return isGrand ? "crate_iconic" : Rules.Cycle[place];
    }

    List<Goods> DrawTokens(GameRecord game, CratePromise promise, int most)
    {
        var stacks = new List<Stack>();
        if (HeroThatIsDue(game) is { } due)
            stacks.Add(due);
        foreach (var (share, fewest) in promise.Guaranteed)
            if (stacks.Count < most && DrawHero(game, share, stacks) is { } stack)
                stacks.Add(stack with { Fewest = Math.Max(stack.Fewest, fewest) });
        // A share without a hero left is drawn again; few heroes may mean fewer stacks.
        for (var tries = 0; stacks.Count < most && tries < 50; tries++)
            if (DrawHero(game, chance.Pick(promise.Shares, share => share.Value.Chance).Key, stacks) is { } stack)
                stacks.Add(stack);
        return Divide(promise.Cards, stacks);
    }

    /// <summary>Nobody waits for ever for the next hero.</summary>
    Stack? HeroThatIsDue(GameRecord game)
    {
        foreach (var (share, heroes) in row.HeroesByShare)
            foreach (var hero in heroes)
                if (!HeroRules.IsUnlocked(game, hero))
                    return game.CrateLuck.SinceNewHero >= Rules.NewHeroAfterCrates.GetValueOrDefault(share, int.MaxValue) ? StackOf(game, hero, share) : null;
        return null;
    }

    Stack? DrawHero(GameRecord game, string share, List<Stack> taken)
    {
        var open = row.HeroesByShare[share].Where(hero => taken.TrueForAll(stack => stack.Hero != hero)).ToList();
        return open.Count == 0 ? null : StackOf(game, chance.Pick(open, hero => WeightOf(game, hero)), share);
    }

    Stack StackOf(GameRecord game, string hero, string share) =>
        new(hero, Rules.StackWeight[share], HeroRules.IsUnlocked(game, hero) ? 1 : Rules.NewHeroTokens.Fewest);

    double WeightOf(GameRecord game, string hero) => HeroRules.LevelOf(game, hero) switch
    {
        0 => Rules.NewHeroWeight,
        HeroRules.kTopLevel => Rules.MaxedHeroWeight,
        _ => Rules.KnownHeroWeight,
    };

    /// <summary>Shares the cards out by weight, so that their sum always is the number on the lid.</summary>
    List<Goods> Divide(int cards, List<Stack> stacks)
    {
        var spare = Math.Max(0, cards - stacks.Sum(stack => stack.Fewest));
        var weight = stacks.Sum(stack => stack.Weight);
        var amounts = stacks.ConvertAll(stack => stack.Fewest + (int)(spare * stack.Weight / weight));
        var heaviest = stacks.IndexOf(stacks.MaxBy(stack => stack.Weight)!);
        amounts[heaviest] += cards - amounts.Sum();
        return stacks.Select((stack, i) => new Goods(catalogue.FindHero(stack.Hero)!.Token, amounts[i])).ToList();
    }

    string? DrawExtraItem(GameRecord game)
    {
        var open = row.ExtraItems.Where(item => !game.Owns(item) && catalogue.Find(item)!.For.All(hero => HeroRules.IsUnlocked(game, hero))).ToList();
        return open.Count == 0 ? null : open[chance.Next(open.Count)];
    }

    sealed record Stack(string Hero, double Weight, int Fewest);
}
