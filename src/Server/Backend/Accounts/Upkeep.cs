namespace Server;

/// <summary>Does what time alone brings about, before a player's call is answered.</summary>
public sealed class Upkeep(Rentals rentals, League league, SeasonPass pass, Deeds deeds)
{
    public void BringUpToDate(Account account, long now)
    {
        if (account.Game is not { } game)
            return;
        foreach (var over in game.Mods.FindAll(mod => mod.Expires > 0 && mod.Expires <= now))
        {
            game.Mods.Remove(over);
            rentals.TakeBack(game, over);
        }
        // What the pass gave waits until it is taken.
        game.Held.RemoveAll(held => held.For != HeldFor.Pass && held.Expires > 0 && held.Expires <= now);
        // A date that was put back must not make a crate wait longer than it ever had to.
        foreach (var slot in game.Slots.Where(slot => slot.AvailableAt > now + slot.Duration))
            slot.AvailableAt = now + slot.Duration;
        league.BeginSeason(game, now);
        pass.Progress(game, now);
        deeds.CountDone(game, now);
    }
}
