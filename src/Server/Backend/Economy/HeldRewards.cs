using Api;
using Protocol;

namespace Server;

/// <summary>
/// Rewards that wait until the player claims them, such as for a video ad, a level of the season pass or a step of the trophy road.
/// </summary>
public sealed class HeldRewards(AdRules ads, Grants grants, Crates crates, Catalogue catalogue,
    Tasks tasks, Rentals rentals, RentableItems rentable, League league, SeasonPass pass)
{
    /// <summary>Greatest number of waiting rewards from past season passes: as many as one golden pass can leave.</summary>
    const int kMaxWaiting = 80;

    // Kinds of video ads that this class handles specially. The others bring the rewards of `AdRules.Pays`, or count as a step of a task.
    const string kSpeedUp = "cspd";
    const string kRental = "free_skin";
    const string kFreebie = "free_ad_crate";

    /// <summary>Task whose reward a video ad of the kind <see cref="kFreebie"/> pays.</summary>
    const string kFreebieTask = "TSK-DAILY-FREEBIES-AD";

    public IEnumerable<EscrowEntry> All(GameRecord game, long now) => game.Held.Select(held => Describe(game, held, now));

    /// <summary>Holds the reward for a video ad that begins now. Returns null if an ad at this place would pay nothing at the moment.</summary>
    public EscrowEntry? HoldForAd(GameRecord game, string place, long now)
    {
        var (kind, target) = Split(place);
        if (!IsUseful(game, kind, target, now))
            return null;
        game.Held.RemoveAll(held => held.For == HeldFor.Advertisement && held.Subject == place);
        var reward = new HeldReward
        {
            Id = Secrets.NewId(),
            For = HeldFor.Advertisement,
            Subject = place,
            Expires = now + ads.ExpireAfter,
            Goods = PayOf(kind),
        };
        game.Held.Add(reward);
        return Describe(game, reward, now);
    }

    /// <summary>What a video ad of this kind pays; empty if it does something else, such as renting an outfit.</summary>
    List<Goods> PayOf(string kind)
    {
        if (kind == kFreebie)
            return [.. tasks.PaysOf(kFreebieTask)];
        return ads.Pays.TryGetValue(kind, out var pays) ? [.. pays.Select(pay => new Goods(pay.Key, pay.Value))] : [];
    }

    public ErrorCode Claim(GameRecord game, string id, long now, Grant grant)
    {
        if (Tasks.IsReward(id))
            return tasks.Claim(game, id, now, grant);
        if (game.Held.Find(held => held.Id == id) is not { } reward)
            return ErrorCode.PlayerClaimescrowNotFound;
        if (reward.For == HeldFor.Pass && reward.Goods.Exists(goods => grants.IsDuplicate(game, goods.Id)))
            return ErrorCode.PlayerClaimescrowItemAlreadyOwned;
        if (reward.For == HeldFor.Advertisement && !RedeemAd(game, reward, now))
            return ErrorCode.PlayerClaimescrowNoRewards;
        Pay(game, reward, now, grant);
        return ErrorCode.Success;
    }

    /// <summary>Pays all these rewards at once, except those for video ads. Items that the player already has are replaced without asking.</summary>
    public ErrorCode ClaimAll(GameRecord game, IReadOnlyCollection<string> ids, long now, Grant grant)
    {
        var rewards = game.Held.FindAll(held => ids.Contains(held.Id) && held.For != HeldFor.Advertisement);
        foreach (var reward in rewards)
            Pay(game, reward, now, grant);
        return rewards.Count > 0 ? ErrorCode.Success : ErrorCode.PlayerClaimescrowNotFound;
    }

    /// <summary>
    /// Pays the oldest rewards of past seasons if too many wait. The record of a player who never claims them would otherwise grow for ever.
    /// </summary>
    public void PayOldest(GameRecord game, long now)
    {
        var running = pass.IdOf(game.Pass.Season);
        // Nobody reads what these grants report, since the player hasn't asked for the rewards.
        foreach (var reward in game.Held.FindAll(held => held.For == HeldFor.Pass && held.Subject != running).SkipLast(kMaxWaiting))
            Pay(game, reward, now, new Grant());
    }

    /// <summary>Gives the player something else for a waiting reward of the season pass, because they already have the item.</summary>
    public ErrorCode Trade(GameRecord game, string item, long now, Grant grant)
    {
        var reward = game.Held.Find(held => held.For == HeldFor.Pass && held.Goods.Exists(goods => goods.Id == item));
        if (reward is null || !grants.IsDuplicate(game, item))
            return ErrorCode.PlayerClaimNoRewardsAvailable;
        // Items that the player already has are replaced when they are given.
        Pay(game, reward, now, grant);
        return ErrorCode.Success;
    }

    void Pay(GameRecord game, HeldReward reward, long now, Grant grant)
    {
        game.Held.Remove(reward);
        // In return for a video ad, these rewards pay an earlier reward a second time. Their number per day is limited.
        if (reward.For is HeldFor.MatchEnd or HeldFor.Calendar)
            DailyCounts.Of(game, now).Increment(reward.Subject);
        grants.Give(game, reward.Goods, now, grant);
        if (reward.For != HeldFor.Pass || pass.Find(game, reward.Subject) is not { } progress)
            return;
        var tier = reward.IsGolden ? progress.Golden : progress.Free;
        tier.Claimed = Math.Max(tier.Claimed, reward.Level);
    }

    /// <summary>
    /// Whether a video ad would pay anything. Checked when it begins and again when it is claimed, since several may begin before the first one pays.
    /// </summary>
    bool IsUseful(GameRecord game, string kind, string target, long now)
    {
        var today = DailyCounts.Of(game, now);
        if (today[kind] >= ads.PerDay.GetValueOrDefault(kind))
            return false;
        // Only ads for speed-ups and rentals have a target. Any other place with a target is invalid.
        return kind switch
        {
            kSpeedUp => SlotOf(game, target) is { } slot && slot.IsUnlocking(now) && tasks.Find(game, Crates.kSpeedUpTask, now) is { IsComplete: false },
            kRental => rentable.Contains(target) && !game.Owns(target) && today[Rented(target)] < rentals.PerDay,
            kFreebie => target == "" && tasks.Find(game, kFreebieTask, now) is { IsComplete: false },
            _ => target == "",
        };
    }

    bool RedeemAd(GameRecord game, HeldReward ad, long now)
    {
        var (kind, target) = Split(ad.Subject);
        if (!IsUseful(game, kind, target, now))
            return false;
        var today = DailyCounts.Of(game, now);
        today.Increment(kind);
        switch (kind)
        {
            case kSpeedUp:
                var secondsSaved = catalogue.Find(crates.Rules.SpeedUp.AdItem)!.Value;
                SlotOf(game, target)!.AvailableAt -= secondsSaved;
                tasks.Step(game, Crates.kSpeedUpTask, now);
                // Missions count a shortened wait as an opened crate.
                game.CountAction(Deeds.kCrates);
                break;
            case kRental:
                rentals.Begin(game, target, now);
                today.Increment(Rented(target));
                break;
            case kFreebie:
                tasks.Complete(game, kFreebieTask, now);
                game.CountAction(Deeds.kFreeOffers);
                break;
        }
        return true;
    }

    /// <summary>The crate slot with this index, a single digit; null if there is no crate in it.</summary>
    static CrateSlot? SlotOf(GameRecord game, string target) =>
        target.Length == 1 && char.IsAsciiDigit(target[0]) ? Crates.SlotWith(game, target[0] - '0') : null;

    static string Rented(string item) => "rent " + item;

    /// <summary>
    /// Splits the place of a video ad, "KIND" or "KIND#TARGET". The target is the crate slot or the outfit that the ad is for; empty if there is none.
    /// </summary>
    static (string Kind, string Target) Split(string place) => place.Split('#', 2) is [var kind, var target] ? (kind, target) : (place, "");

    EscrowEntry Describe(GameRecord game, HeldReward held, long now) => new()
    {
        EscrowId = held.Id,
        GameId = PlayerMessages.kGameId,
        Type = (int)held.For,
        Rewards = { held.Goods.Select(PlayerMessages.Reward) },
        JsonData = held.For switch
        {
            HeldFor.League => Json.Write(new Dictionary<string, object> { ["tid"] = league.IdAt(now), ["dv"] = held.Level }),
            HeldFor.Pass => Json.Write(PassData(game, held)),
            _ => "",
        },
    };

    Dictionary<string, object> PassData(GameRecord game, HeldReward held)
    {
        var data = new Dictionary<string, object> { ["tid"] = held.Subject, ["lvl"] = held.Level, ["bp"] = held.IsGolden ? "golden" : "free" };
        var duplicates = held.Goods.Where(goods => grants.IsDuplicate(game, goods.Id));
        var replacements = duplicates.ToDictionary(goods => goods.Id, goods =>
        {
            var instead = grants.InsteadOf(goods.Id).First();
            return new Dictionary<string, object> { ["itemId"] = instead.Id, ["quantity"] = instead.Quantity };
        });
        if (replacements.Count > 0)
            data["duplicate"] = replacements;
        return data;
    }
}
