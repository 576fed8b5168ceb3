using Protocol;
using Protocol.Rooms;

namespace Server.Rooms;

/// <summary>Fills the lobby of an actor room with bots that are about as strong as the waiting players.</summary>
sealed class ActorArrivals(ActorRoom room) : Arrivals(room)
{
    /// <summary>Range of the time between two emotes of the bots, in seconds.</summary>
    const double kMinEmoteDelay = 1.5, kMaxEmoteDelay = 5.5;

    /// <summary>Number of emotes that clients have.</summary>
    const int kEmotes = 12;
    const int kMaxLevel = 10;

    /// <summary>Number of bots to choose from: those whose trophies are nearest to those of the players.</summary>
    const int kCandidates = 24;

    Schedule.Entry? mNextEmote;

    protected override bool TakesMore =>
        !room.IsPlaying && room.Players.Count() < room.Settings.minAutoStart && PlayersWithoutBots.Any();

    IEnumerable<Occupant> PlayersWithoutBots => room.Players.Where(o => !o.IsBot);

    protected override void LetIn(IReadOnlyList<RoomPlayer> bots)
    {
        AddOneOf(bots);
        mNextEmote ??= ScheduleEmote();
        room.PeopleChanged();
    }

    void AddOneOf(IReadOnlyList<RoomPlayer> bots)
    {
        if (ChooseBot(bots) is not { } bot) return;
        HeroNumbers ownHero = room.World.Heroes.Build(bot);
        int level = ChooseLevel();
        string baseId = ChooseHero(ownHero.BaseId);
        string skinId = baseId == ownHero.BaseId ? ownHero.SkinId : "";
        room.AddBot(bot, room.World.Heroes.Build(baseId, level, skinId));
    }

    RoomPlayer? ChooseBot(IReadOnlyList<RoomPlayer> bots)
    {
        int averageTrophies = (int)PlayersWithoutBots.Average(o => o.Account.Trophies);
        IEnumerable<RoomPlayer> candidates = room.WithFittingNames(bots).OrderBy(bot => Math.Abs(bot.Trophies - averageTrophies)).Take(kCandidates);
        return room.ChooseBot(candidates, CountSameHero);

        int CountSameHero(RoomPlayer bot)
        {
            string hero = room.World.Heroes.Build(bot).BaseId;
            return room.Players.Count(o => o.Hero.BaseId == hero);
        }
    }

    /// <summary>Chooses a hero level near that of the players. Levels count in a fight, so the side that is ahead gets the weaker bots.</summary>
    int ChooseLevel()
    {
        int usual = (int)Math.Round(PlayersWithoutBots.Average(o => o.Hero.Level));
        int side = room.NextSide;
        // The numbers of opposite sides differ only in the last bit.
        int opposite = side ^ 1;
        int ahead = Strength(side) - Strength(opposite);
        int difference = ahead == 0 ? room.World.Chance.Next(-1, 2) : -Math.Sign(ahead);
        return Math.Clamp(usual + difference, 1, kMaxLevel);

        // Adds up the differences from the usual level, not the levels themselves. Otherwise, the side with more players would always count as stronger.
        int Strength(int ofSide) => room.Players.Where(o => LobbyRules.SideOf(o.Seat) == ofSide).Sum(o => o.Hero.Level - usual);
    }

    /// <summary>
    /// Chooses the bot's own hero or, if somebody plays that one already, the hero that is played least. A match with many equal heroes is no fun.
    /// </summary>
    string ChooseHero(string ownId)
    {
        if (CountOf(ownId) == 0) return ownId;
        return room.World.Heroes.AllHeroes.OrderBy(CountOf).ThenBy(_ => room.World.Chance.Next()).First();

        // Players count twice, since it is better if the bot has the same hero as another bot than the same hero as a player.
        int CountOf(string hero) => room.Players.Where(o => o.Hero.BaseId == hero).Sum(o => o.IsBot ? 1 : 2);
    }

    Schedule.Entry ScheduleEmote()
    {
        double delay = kMinEmoteDelay + room.World.Chance.NextDouble() * (kMaxEmoteDelay - kMinEmoteDelay);
        return room.Later.After(delay, ShowEmote);
    }

    /// <summary>Lets one of the waiting bots show an emote.</summary>
    void ShowEmote()
    {
        mNextEmote = null;
        var bots = room.Players.Where(o => o.IsBot).ToList();
        if (room.IsPlaying || bots.Count == 0) return;
        Occupant bot = bots[room.World.Chance.Next(bots.Count)];
        room.Talk.Emote(bot, emote: room.World.Chance.Next(1, kEmotes + 1));
        mNextEmote = ScheduleEmote();
    }
}
