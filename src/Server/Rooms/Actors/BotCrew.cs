using Protocol;
using Protocol.Rooms;

namespace Server.Rooms;

/// <summary>Who comes into a waiting room of actors: people as strong as those who wait, and on either side alike.</summary>
sealed class BotCrew(ActorRoom room) : Arrivals(room)
{
    // between two emotes of the crew, in seconds
    const double kShowsAfter = 1.5, kShowsWithin = 4;
    const int kEmotes = 12;

    /// <summary>So many have about as many trophies as the players.</summary>
    const int kEquals = 24;

    Schedule.Entry? mMood;

    protected override bool TakesMore =>
        !room.IsPlaying && room.Players.Count() < room.Settings.minAutoStart && !room.Players.All(o => o.IsBot);

    protected override void LetIn(IReadOnlyList<RoomPlayer> people)
    {
        Add(people);
        mMood ??= ShowSoon();
        room.PeopleChanged();
    }

    void Add(IReadOnlyList<RoomPlayer> people)
    {
        Random chance = room.World.Chance;
        int wanted = (int)room.Players.Where(o => !o.IsBot).Average(o => o.Account.Trophies);
        int longest = room.World.Modes[room.Plan.Mode].LongestName;
        var equals = room.Strangers(people).Where(p => p.Name.Length <= longest).OrderBy(p => Math.Abs(p.Trophies - wanted)).Take(kEquals);
        if (room.Choose(equals, CountAlike) is not { } bot) return;
        HeroNumbers own = room.World.Heroes.Build(bot);
        int usual = (int)Math.Round(room.Players.Where(o => !o.IsBot).Average(o => o.Hero.Level)), side = room.NextSide;
        // In a fight levels count: the side that is ahead gets the weaker ones. Opposite sides differ in the last bit.
        int ahead = Strength(side) - Strength(side ^ 1), level = usual + (ahead == 0 ? chance.Next(-1, 2) : -Math.Sign(ahead));
        // A match of look-alikes is no fun: who would be the second of his kind plays what fewest play, and last of all what a person plays.
        string baseId = own.BaseId;
        if (Wearing(baseId) > 0) baseId = room.World.Heroes.AllHeroes.OrderBy(Wearing).ThenBy(_ => chance.Next()).First();
        HeroNumbers hero = room.World.Heroes.Build(baseId, Math.Clamp(level, 1, 10), baseId == own.BaseId ? own.SkinId : "");
        room.AddBot(bot, hero);

        int CountAlike(RoomPlayer person)
        {
            string hero = room.World.Heroes.Build(person).BaseId;
            return room.Players.Count(o => o.Hero.BaseId == hero);
        }

        int Strength(int of) => room.Players.Where(o => LobbyRules.SideOf(o.Seat) == of).Sum(o => o.Hero.Level - usual);
        int Wearing(string id) => room.Players.Where(o => o.Hero.BaseId == id).Sum(o => o.IsBot ? 1 : 2);
    }

    Schedule.Entry ShowSoon() => room.Later.After(kShowsAfter + room.World.Chance.NextDouble() * kShowsWithin, Show);

    /// <summary>Who waits shows how he feels.</summary>
    void Show()
    {
        mMood = null;
        var bots = room.Players.Where(o => o.IsBot).ToList();
        if (room.IsPlaying || bots.Count == 0) return;
        room.Talk.Emote(bots[room.World.Chance.Next(bots.Count)], room.World.Chance.Next(1, kEmotes + 1));
        mMood = ShowSoon();
    }
}
