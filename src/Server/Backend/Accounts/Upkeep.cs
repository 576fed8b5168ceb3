namespace Server;

/// <summary>
/// Updates accounts with what happens as time passes, such as the end of a rental. Runs before the call of a player or the report of a match is processed.
/// </summary>
public sealed class Upkeep(Rentals rentals, League league, SeasonPass pass, Deeds deeds, Missions missions, HeldRewards held)
{
    /// <summary>
    /// Number of days for which the server remembers what has expired. Only days on which something expired count, since a computer with a wrong date can
    /// skip months in a moment, and may be corrected in several steps.
    /// </summary>
    const int kDatesRemembered = 3;

    public void BringUpToDate(Account account, long now)
    {
        if (account.Game is not { } game)
            return;
        Restore(game, now);
        foreach (var expired in game.Mods.FindAll(mod => HasExpired(mod.Expires, now)))
        {
            game.Mods.Remove(expired);
            // Boosters and discounts are taken back like rented outfits, since they are owned only while they work.
            rentals.TakeBack(game, expired);
            game.Lapsed.Add(new Lapsed { At = now, Mod = expired });
        }
        // Rewards of the season pass don't expire.
        foreach (var expired in game.Held.FindAll(reward => reward.For != HeldFor.Pass && HasExpired(reward.Expires, now)))
        {
            game.Held.Remove(expired);
            game.Lapsed.Add(new Lapsed { At = now, Reward = expired });
        }
        // If the date was set back, no crate may take longer than its full duration.
        foreach (var slot in game.Slots.Where(slot => slot.AvailableAt > now + slot.Duration))
            slot.AvailableAt = now + slot.Duration;
        league.BeginSeason(game, now);
        pass.UpdateSeason(game, now);
        deeds.CountDone(game, now);
        held.PayOldest(game, now);
    }

    /// <param name="end">When something expires; 0 if never.</param>
    static bool HasExpired(long end, long now) => end > 0 && end <= now;

    /// <summary>Restores what has expired too early because the date was wrong: by the present date, it hasn't expired yet.</summary>
    void Restore(GameRecord game, long now)
    {
        // What expired last is at the end of the list.
        var newestDatesFirst = game.Lapsed.Select(DayOf).Reverse().Distinct();
        var forgottenDates = newestDatesFirst.Skip(kDatesRemembered).ToList();
        // Trophies that seasons have taken are given back, and taken again, in the order of the seasons.
        foreach (var lapsed in game.Lapsed.OrderBy(lapsed => lapsed.Cut?.Season).ToList())
        {
            if (lapsed.Cut is { } cut && league.CorrectCut(game, cut, now))
            {
                // The loss may have to be corrected again, so it is noted anew with the present date.
                game.Lapsed.Remove(lapsed);
                game.Lapsed.Add(new Lapsed { At = now, Cut = cut });
                continue;
            }
            var isRestored = TryRestore(game, lapsed, now);
            if (isRestored || forgottenDates.Contains(DayOf(lapsed)))
                game.Lapsed.Remove(lapsed);
        }
    }

    /// <summary>Restores a rental, reward or mission if, by the present date, it hasn't ended yet.</summary>
    bool TryRestore(GameRecord game, Lapsed lapsed, long now)
    {
        if (lapsed.Mod is { } mod && mod.Expires > now)
            Rentals.Restore(game, mod);
        else if (lapsed.Reward is { } reward && reward.Expires > now)
            game.Held.Add(reward);
        else if (lapsed.Mission is { } mission && missions.IsRunning(mission, now))
            game.Missions.Add(mission);
        else
            return false;
        return true;
    }

    static long DayOf(Lapsed lapsed) => Seasons.MidnightBefore(lapsed.At);
}
