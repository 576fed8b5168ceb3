using Protocol.Rooms;

namespace Server.Rooms.Shooter;

/// <summary>Lets a knocked-out player respawn as another of their heroes. Only players who open the list of heroes may have to wait longer.</summary>
public sealed class HeroSwap(ShooterMatch match)
{
    readonly Dictionary<Fighter, Offer> mOffers = [];

    HeroBook Heroes => match.Room.World.Heroes;

    /// <param name="wait">Seconds until the respawn.</param>
    public void OfferTo(Fighter fighter, double wait)
    {
        if (!match.Features.IsHeroSwapEnabled || fighter.Occupant.IsBot || Heroes.CountOwned(fighter.Occupant.Account) < 2) return;
        mOffers[fighter] = new Offer(match.Now + TimeSpan.FromSeconds(wait), IsProlonged: false);
        match.Room.StartTimer(fighter.Actor, Types.HERO_SWAP_TIMER, wait);
    }

    /// <summary>Delays the respawn of a player who has opened the list of heroes, once for each knock-out.</summary>
    public void Prolong(Fighter fighter)
    {
        if (!mOffers.TryGetValue(fighter, out Offer? offer) || offer.IsProlonged) return;
        mOffers[fighter] = offer with { IsProlonged = true };
        double wait = Math.Max(match.Rules.Respawn.ChoosesHero, SecondsUntilUsualRespawn(offer));
        match.Room.StartTimer(fighter.Actor, Types.HERO_SWAP_TIMER, wait);
        match.Combat.StartWait(fighter, wait);
    }

    /// <summary>Takes the player's choice. Only the hero's id comes from the client; level, skin and numbers are those of the account.</summary>
    public void Choose(Fighter fighter, string heroId)
    {
        if (!mOffers.TryGetValue(fighter, out Offer? offer)) return;
        Withdraw(fighter);
        HeroNumbers? hero = Heroes.BuildOwned(fighter.Occupant.Account, heroId);
        if (hero is not null && hero.BaseId != fighter.Hero.BaseId) fighter.NextHero = hero;
        // The choice ends the extra time: the player respawns when they would have without the list, or at once if that time has passed.
        if (offer.IsProlonged) match.Combat.StartWait(fighter, SecondsUntilUsualRespawn(offer));
    }

    public void Withdraw(Fighter fighter)
    {
        if (mOffers.Remove(fighter)) match.State.Drop(fighter.Actor, Types.TIMER, Types.HERO_SWAP_TIMER);
    }

    double SecondsUntilUsualRespawn(Offer offer) => Math.Max(0, (offer.UsualRespawn - match.Now).TotalSeconds);

    /// <param name="UsualRespawn">When the player respawns if they don't open the list of heroes. A choice never makes them respawn earlier.</param>
    sealed record Offer(DateTimeOffset UsualRespawn, bool IsProlonged);
}
