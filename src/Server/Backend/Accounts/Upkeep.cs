namespace Server;

/// <summary>Does what time alone brings about, before a player's call is answered.</summary>
public sealed class Upkeep(Rentals rentals, League league, SeasonPass pass, Deeds deeds, Missions missions, HeldRewards held)
{
    /// <summary>Of so many dates it is known what ended on them. Hours can't tell: a wrong date makes months of a moment, and is put right in steps.</summary>
    const int kDatesRemembered = 3;

    public void BringUpToDate(Account account, long now)
    {
        if (account.Game is not { } game)
            return;
        GiveBack(game, now);
        foreach (var over in game.Mods.FindAll(mod => mod.Expires > 0 && mod.Expires <= now))
        {
            game.Mods.Remove(over);
            rentals.TakeBack(game, over);
            game.Lapsed.Add(new Lapsed { At = now, Mod = over });
        }
        // What the pass gave waits until it is taken.
        foreach (var over in game.Held.FindAll(held => held.For != HeldFor.Pass && held.Expires > 0 && held.Expires <= now))
        {
            game.Held.Remove(over);
            game.Lapsed.Add(new Lapsed { At = now, Reward = over });
        }
        // A date that was put back must not make a crate wait longer than it ever had to.
        foreach (var slot in game.Slots.Where(slot => slot.AvailableAt > now + slot.Duration))
            slot.AvailableAt = now + slot.Duration;
        league.BeginSeason(game, now);
        pass.Progress(game, now);
        deeds.CountDone(game, now);
        held.PayOldest(game, now);
    }

    /// <summary>What has ended, but not by this date, goes on: the other one was wrong.</summary>
    void GiveBack(GameRecord game, long now)
    {
        var forgotten = game.Lapsed.Select(DayOf).Reverse().Distinct().Skip(kDatesRemembered).ToList();
        // what seasons have taken comes back, and goes again, in their order
        foreach (var lapsed in game.Lapsed.OrderBy(lapsed => lapsed.Cut?.Season).ToList())
        {
            if (lapsed.Cut is { } cut && league.SetRight(game, cut, now))
                game.Lapsed.Add(new Lapsed { At = now, Cut = cut });
            else if (lapsed.Mod is { } mod && mod.Expires > now)
                Rentals.GoOn(game, mod);
            else if (lapsed.Reward is { } reward && reward.Expires > now)
                game.Held.Add(reward);
            else if (lapsed.Mission is { } mission && missions.IsRunning(mission, now))
                game.Missions.Add(mission);
            else if (!forgotten.Contains(DayOf(lapsed)))
                continue;
            game.Lapsed.Remove(lapsed);
        }
    }

    static long DayOf(Lapsed lapsed) => Seasons.MidnightBefore(lapsed.At);
}
