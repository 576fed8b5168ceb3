using Protocol;
using Protocol.Rooms;

namespace Server.Rooms;

/// <summary>Fills the lobby of an actor room with bots that are as strong as the waiting players, so that both sides are equally strong.</summary>
sealed class ActorArrivals(ActorRoom room) : Arrivals(room)
{
    // The shortest time between two emotes of the bots, and the random time that is added at most, in seconds.
    const double kMinEmoteDelay = 1.5, kRandomEmoteDelay = 4;
    const int kEmotes = 12;
    const int kMaxLevel = 10;

    /// <summary>Number of bots to choose from, whose trophies are nearest to those of the players.</summary>
    const int kCandidates = 24;

    Schedule.Entry? mNextEmote;

    protected override bool TakesMore =>
        !room.IsPlaying && room.Players.Count() < room.Settings.minAutoStart && !room.Players.All(o => o.IsBot);

    protected override void LetIn(IReadOnlyList<RoomPlayer> people)
    {
        Add(people);
        mNextEmote ??= ScheduleEmote();
        room.PeopleChanged();
    }

    void Add(IReadOnlyList<RoomPlayer> people)
    {
        Random chance = room.World.Chance;
        int wanted = (int)room.Players.Where(o => !o.IsBot).Average(o => o.Account.Trophies);
        int longest = room.World.Modes[room.Plan.Mode].LongestName;
        IEnumerable<RoomPlayer> equals = room.Strangers(people)
            .Where(p => p.Name.Length <= longest)
            .OrderBy(p => Math.Abs(p.Trophies - wanted))
            .Take(kCandidates);
        if (room.Choose(equals, CountAlike) is not { } bot) return;
        HeroNumbers own = room.World.Heroes.Build(bot);
        int usual = (int)Math.Round(room.Players.Where(o => !o.IsBot).Average(o => o.Hero.Level));
        int side = room.NextSide;
        // The numbers of opposite sides differ only in the last bit.
        int ahead = Strength(side) - Strength(side ^ 1);
        // Levels count in a fight, so the side that is ahead gets the weaker bots.
        int difference = ahead == 0 ? chance.Next(-1, 2) : -Math.Sign(ahead);
        int level = Math.Clamp(usual + difference, 1, kMaxLevel);
        // A match with many equal heroes is no fun. If somebody already plays the bot's hero, the bot gets the one that is played least. Players
        // count twice, so that it rather plays the same hero as another bot.
        string baseId = own.BaseId;
        if (CountOf(baseId) > 0) baseId = room.World.Heroes.AllHeroes.OrderBy(CountOf).ThenBy(_ => chance.Next()).First();
        string skinId = baseId == own.BaseId ? own.SkinId : "";
        HeroNumbers hero = room.World.Heroes.Build(baseId, level, skinId);
        room.AddBot(bot, hero);

        int CountAlike(RoomPlayer person)
        {
            string hero = room.World.Heroes.Build(person).BaseId;
            return room.Players.Count(o => o.Hero.BaseId == hero);
        }

        int Strength(int of) => room.Players.Where(o => LobbyRules.SideOf(o.Seat) == of).Sum(o => o.Hero.Level - usual);
        int CountOf(string id) => room.Players.Where(o => o.Hero.BaseId == id).Sum(o => o.IsBot ? 1 : 2);
    }

    Schedule.Entry ScheduleEmote() => room.Later.After(kMinEmoteDelay + room.World.Chance.NextDouble() * kRandomEmoteDelay, ShowEmote);

    /// <summary>Lets one of the waiting bots show an emote.</summary>
    void ShowEmote()
    {
        mNextEmote = null;
        var bots = room.Players.Where(o => o.IsBot).ToList();
        if (room.IsPlaying || bots.Count == 0) return;
        room.Talk.Emote(bots[room.World.Chance.Next(bots.Count)], room.World.Chance.Next(1, kEmotes + 1));
        mNextEmote = ScheduleEmote();
    }
}
