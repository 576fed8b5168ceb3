using Api;
using Protocol;
using Protocol.Rooms;
using Server.Rooms;
using GameMode = Protocol.Rooms.GameMode;

namespace Server.Tests;

/// <summary>Compares what players earn, what they have to pay and how strong their heroes are with the files recorded earlier.</summary>
public sealed class WayUpJournalTests : IDisposable
{
    /// <summary>Experience, trophies or points that the player gets at a time.</summary>
    const int kStep = 10;

    /// <summary>More knock-outs and tasks than any mode pays for. A player with so many is also the most valuable one of the match.</summary>
    const int kManyDeeds = 99;

    readonly StagedLife mLife = new();

    public void Dispose() => mLife.Dispose();

    [Fact]
    public void Each_mode_pays_the_recorded_amounts_for_each_result()
    {
        GameRecord newcomer = mLife.Record, regular = StagedLife.Copy(newcomer);
        // This player is past the first matches, which pay more gold, and past the first crates, which have fixed contents. A defeat can take trophies away.
        regular.Statistics[PlayerStatistics.MATCHES] = 100;
        regular.Statistics[PlayerStatistics.TROPHIES] = 1000;
        regular.CrateLuck.Won = 20;
        var journal = new Journal("pay");
        journal.Note("a newcomer wins, draws and loses a team match",
            Enum.GetValues<MatchResult>().Select(result => Pay(newcomer, game => mLife.Play(game, result, tasks: 0))));
        foreach (GameMode mode in GameModes.All.Keys.Where(mode => GameModes.All[mode].HasRooms))
        {
            int[] places = mode switch
            {
                GameMode.BATTLE_ROYALE => [1, 2, 5, 12],
                GameMode.DEVIL_PLAYGROUND => [1, 2, 4],
                _ => [],
            };
            // In modes with places, only the first one wins.
            IEnumerable<string> pays = places.Length > 0
                ? places.Select(place => $"place {place}: {PayFor(mode, place == 1 ? MatchResult.Win : MatchResult.Loss, place)}")
                : Enum.GetValues<MatchResult>().Select(result => $"{result}: {PayFor(mode, result, place: 0)}");
            journal.Note($"{mode}: without a deed, and with some or many", pays);
        }
        journal.Close();

        // Plays three matches that differ only in the player's deeds, and describes what each has paid.
        string PayFor(GameMode mode, MatchResult outcome, int place)
        {
            List<string> pays = [];
            foreach (int deeds in (int[])[0, 2, kManyDeeds])
            {
                bool isMvp = deeds == kManyDeeds;
                pays.Add(Pay(regular, game =>
                    mLife.Play(game, outcome, kills: deeds, mode: mode, place: place, seconds: 400, tasks: deeds, isMvp: isMvp)));
            }
            return string.Join(" | ", pays);
        }
    }

    /// <summary>Plays a match with a copy of the player's record, and describes what it has paid.</summary>
    static string Pay(GameRecord before, Action<GameRecord> play)
    {
        GameRecord game = StagedLife.Copy(before);
        play(game);
        return Journal.Describe(new Dictionary<string, int>
        {
            ["gold"] = game.Coins(Grants.kGold) - before.Coins(Grants.kGold),
            ["xp"] = game.Statistic(PlayerStatistics.EXPERIENCE) - before.Statistic(PlayerStatistics.EXPERIENCE),
            ["brains"] = game.Statistic(PlayerStatistics.BRAINS) - before.Statistic(PlayerStatistics.BRAINS),
            ["trophies"] = game.Statistic(PlayerStatistics.TROPHIES) - before.Statistic(PlayerStatistics.TROPHIES),
            ["points"] = game.Pass.Points - before.Pass.Points,
            ["crates"] = game.Slots.Count(slot => !slot.IsFree) - before.Slots.Count(slot => !slot.IsFree),
        });
    }

    [Fact]
    public void Levels_trophies_the_pass_the_calendar_and_the_wheels_give_the_recorded_rewards()
    {
        GameRecord game = StagedLife.Copy(mLife.Record);
        var journal = new Journal("steps");
        journal.Note("levels", Climb(
            effort: () => mLife.The<Levels>().AddExperience(game, kStep),
            level: () => game.Statistic(PlayerStatistics.LEVEL),
            rewards: () => game.Unlocked));
        journal.Note("trophies", Climb(
            effort: () => mLife.The<League>().AddTrophies(game, kStep),
            level: () => game.LeagueLevelsPaid,
            rewards: () => HeldAs(HeldFor.League)));
        mLife.The<SeasonPass>().BuyGolden(game, mLife.Now);
        journal.Note("the pass", Climb(
            effort: () => mLife.The<SeasonPass>().AddPoints(game, kStep, mLife.Now),
            level: () => game.Pass.Level,
            rewards: () => HeldAs(HeldFor.Pass)));
        journal.Note("the calendar, by weeks",
            from week in mLife.The<LoginCalendar>().Days(game, mLife.Now).Chunk(7)
            let rewards = week.SelectMany(day => day.Rewards)
            select Describe(rewards));
        foreach (var wheel in Enum.GetValues<SpinnerType>())
            journal.Note($"the wheel ({wheel})", [Describe(mLife.The<Spinner>().Look(game, wheel, mLife.Now).Rewards)]);
        journal.Close();

        List<string> HeldAs(HeldFor what) =>
        [
            .. from held in game.Held
               where held.For == what
               select string.Join(" and ", held.Goods.Select(Describe)),
        ];
    }

    /// <summary>
    /// Calls <paramref name="effort"/> again and again. Returns a line for each level that the player reaches, with the points earned so far and the new
    /// rewards.
    /// </summary>
    /// <param name="level">Returns the level that the player has reached.</param>
    /// <param name="rewards">Returns all rewards that the player has got so far.</param>
    static IEnumerable<string> Climb(Action effort, Func<int> level, Func<IReadOnlyList<string>> rewards)
    {
        const int kMaxEfforts = 5000;
        int rewardsBefore = rewards().Count;
        int reached = level();
        for (int efforts = 1; efforts <= kMaxEfforts; efforts++)
        {
            effort();
            if (level() == reached) continue;
            reached = level();
            yield return $"{reached} after {efforts * kStep}: {string.Join(", ", rewards().Skip(rewardsBefore))}";
            rewardsBefore = rewards().Count;
        }
    }

    static string Describe(Goods goods) => $"{goods.Quantity} {goods.Id}";

    static string Describe(IEnumerable<Reward> rewards) => string.Join(", ", rewards.Select(reward => $"{reward.Quantity} {reward.ItemId}"));

    [Fact]
    public void Items_heroes_crates_and_offers_have_the_recorded_prices()
    {
        var content = new GameContent(GameFolders.Content);
        Catalogue catalogue = mLife.The<Catalogue>();
        var journal = new Journal("prices");
        journal.Note("things, by kind and rarity",
            from item in ItemsForSale()
            from price in item.Prices
            group (int)price.Amount by $"{item.Kind} {item.Rarity}, {price.Currency}" into amounts
            orderby amounts.Key
            select $"{amounts.Key}: {CountEqual(amounts)}");
        journal.Note("heroes, from level to level", catalogue.Heroes.Select(hero => $"{hero.Id}: {string.Join(", ", CostsOf(hero))}"));
        journal.Note("crates",
            from crate in mLife.The<Crates>().Rules.Contents
            let minutes = crate.Value.UnlockSeconds / 60.0
            let contents = mLife.The<Crates>().Draw(StagedLife.Copy(mLife.Record), crate.Key)
            select $"{crate.Key}: {minutes:0.#} minutes, {DescribeContents(contents)}");
        journal.Note("offers in a month", OffersOfMonth());
        journal.Close();

        IEnumerable<Item> ItemsForSale() =>
            from entry in content.Config("jsons/gameelements").GetProperty("gameelements").EnumerateArray()
            let item = catalogue.Find(entry.GetProperty("id").GetString()!)!
            where item.Prices.Count > 0 && mLife.The<Storefront>().Shows(item.Id)
            select item;

        // Returns "5x300 2x500" if five items cost 300 each, and two cost 500.
        static string CountEqual(IEnumerable<int> amounts) =>
            string.Join(' ', amounts.Order().CountBy(amount => amount).Select(count => $"{count.Value}x{count.Key}"));

        // For each currency, lists what each level costs together with its upgrades.
        static IEnumerable<string> CostsOf(Hero hero) =>
            from node in hero.Tree.Values
            from price in node.Prices
            group (node.Level, price.Amount) by price.Currency into steps
            let levels = steps.GroupBy(step => step.Level).OrderBy(level => level.Key)
            let costs = levels.Select(level => level.Sum(step => step.Amount))
            select $"{steps.Key} {string.Join(' ', costs)}";

        string DescribeContents(List<Goods> contents)
        {
            int gold = contents.Where(goods => goods.Id == Grants.kGold).Sum(goods => goods.Quantity);
            int gems = contents.Where(goods => goods.Id == Grants.kGem).Sum(goods => goods.Quantity);
            List<Goods> cards = contents.FindAll(goods => catalogue.HeroOfToken(goods.Id) is not null);
            return $"{gold} gold, {gems} gems, {cards.Sum(goods => goods.Quantity)} cards for {cards.Count}";
        }
    }

    /// <summary>Lists when offers begin and end. The first time, each is described with its prices and contents.</summary>
    IEnumerable<string> OffersOfMonth()
    {
        const int kDays = 30, kSecondsPerDay = 86400;
        GameRecord game = StagedLife.Copy(mLife.Record);
        game.Statistics[PlayerStatistics.MATCHES] = 100;
        HashSet<string> open = [], known = [];
        for (int day = 0; day < kDays; day++)
        {
            // An empty list of types stands for all.
            var today = mLife.The<Offers>().Open(game, types: [], mLife.Now + day * kSecondsPerDay).ToDictionary(offer => offer.OfferId);
            foreach (string gone in open.Except(today.Keys).ToList()) yield return $"day {day}: {gone} is over";
            foreach (string id in today.Keys.Except(open).ToList())
            {
                bool isNew = known.Add(id);
                yield return isNew ? $"day {day}: {id} {DescribeOffer(today[id])}" : $"day {day}: {id}";
            }
            open = [.. today.Keys];
        }
    }

    static string DescribeOffer(OfferDetail offer)
    {
        IEnumerable<string> prices = offer.Packages.Select(price => $"{price.Cost} {price.Currency}");
        return $"for {string.Join(" or ", prices)}: {Describe(offer.Contents.SelectMany(content => content.Rewards))}";
    }

    [Fact]
    public void Each_hero_is_as_strong_as_recorded()
    {
        var heroes = new HeroBook(new GameContent(GameFolders.Content));
        var journal = new Journal("heroes");
        journal.Note("new and grown",
            from id in heroes.AllHeroes
            from level in (int[])[1, 4, 7, HeroRules.kTopLevel]
            select $"{id}-{level}: {DescribeHero(heroes.Build(id, level, skin: ""))}");
        journal.Close();

        static string DescribeHero(HeroNumbers hero)
        {
            double respawnSeconds = hero.RespawnMs / 1000.0;
            string body = FormattableString.Invariant($"{hero.Health} health, {hero.Speed:0.0#} fast, back after {respawnSeconds:0.#} s");
            string weapons = string.Join("; ", hero.Weapons.Select(DescribeWeapon));
            return $"{body}, heals {hero.Regen}, gifts last {hero.PowerUpMs} ms; {weapons}";
        }

        static string DescribeWeapon(WeaponNumbers weapon)
        {
            string shots = FormattableString.Invariant($"{weapon.BulletsAUse} x {weapon.Damage} every {weapon.Interval:0.##} s as far as {weapon.Range:0.#}");
            string magazine = FormattableString.Invariant($"{weapon.Magazine} loaded, back in {weapon.ReloadAUse:0.##} s");
            if (weapon.RequiredPower <= 0) return $"{shots}, {magazine}";
            return FormattableString.Invariant($"{shots}, {magazine}, charges {weapon.PowerGained / weapon.RequiredPower:P0}");
        }
    }
}
