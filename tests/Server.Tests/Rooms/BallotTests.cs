using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;
using Maps;
using Protocol;
using Protocol.Rooms;
using Server.Rooms;
using Server.Rooms.Classic;
using Server.Rooms.Deduction;

namespace Server.Tests.Rooms;

/// <summary>Tests what bots say and how they vote in meetings with one player.</summary>
public sealed partial class BallotTests
{
    /// <summary>Meanings of messages in which a bot speaks against a player, and so announces its vote.</summary>
    static readonly string[] sBlames = ["Did", "You", "Near", "Odd", "Unseen", "Unproven", "Finds", "Lies", "Told", "Joins",
        "Names", "Stays", "Agreed", "Contrary", "Neither"];

    /// <summary>Meanings of messages in which a bot says that it skips the vote.</summary>
    static readonly string[] sWaives = ["OneWord", "HadTime", "Thin", "Skips", "Proposes", "Assents"];

    /// <summary>The player accuses somebody, so that the bots have something to talk about.</summary>
    [Fact]
    public void Bots_vote_as_they_have_announced_or_else_follow_a_proposal()
    {
        // All that each bot has said in each meeting, and the votes that don't fit what was said.
        List<string> speeches = [], strange = [];
        for (int seed = 1; seed <= 12; seed++)
        {
            var staged = new Staged<MysteryMatch>(seed, players: 10, GameMode.MURDER_MYSTERY, GameMap.MANSION, room => new MysteryMatch(room));
            MysteryMatch match = staged.Match;
            Suspect player = match.Pumbles.First();
            player.Seat.BecomePerson();
            GameStatus status = staged.Room.Status;
            DateTimeOffset discussionBegan = default;
            string accused = "";
            while (!match.HasEnded)
            {
                staged.Step();
                if (staged.Room.Status == status) continue;
                status = staged.Room.Status;
                if (status == GameStatus.MEETING_DISCUSSION)
                {
                    discussionBegan = match.Now;
                    Suspect[] others = [.. match.Living.Where(s => s != player)];
                    accused = others[match.Chance.Next(others.Length)].Name;
                    staged.Room.Later.After(seconds: 12, () => match.Said(player.Seat, $"It was {accused}"));
                }
                if (status == GameStatus.MEETING_VOTING_RESULTS) CompareVotesWithWords(staged, discussionBegan, accused);
            }
        }
        Assert.True(strange.Count == 0, string.Join('\n', strange));
        // Bots change their mind in fewer than one of twelve speeches.
        string[] changesOfMind = [.. speeches.Where(said => ChangeOfMind().IsMatch(said))];
        Assert.True(changesOfMind.Length * 12 < speeches.Count, string.Join('\n', changesOfMind));

        void CompareVotesWithWords(Staged<MysteryMatch> staged, DateTimeOffset since, string accusedByPlayer)
        {
            Suspect[] voters = [.. staged.Match.Living.Where(s => s.IsBot && s.Vote.Length > 0)];
            IEnumerable<string> announcedByBots = voters.Select(bot => AnnouncedVote(staged.Said(bot, since)));
            string[] proposed = [.. announcedByBots, accusedByPlayer, Meeting.kSkip];
            foreach (Suspect bot in voters)
            {
                // Votes are ids, except kSkip.
                string vote = staged.Match.Find(bot.Vote)?.Name ?? bot.Vote;
                string[] said = [.. staged.Said(bot, since)];
                string speech = string.Join(' ', said);
                speeches.Add(speech);
                string announced = AnnouncedVote(said);
                bool isExpected = announced.Length > 0 ? vote == announced : proposed.Contains(vote);
                if (!isExpected) strange.Add($"{speech} -> {vote}");
            }
        }

        // Returns the last vote that the bot has announced: a player's name or kSkip. Empty if there is none.
        static string AnnouncedVote(IEnumerable<string> said)
        {
            foreach (string line in said.Reverse())
            {
                foreach (MessageMeaning spoken in MessageMeaning.Of(AroundReason().Replace(line, "")))
                {
                    if (sBlames.Contains(spoken.Meaning)) return spoken.Whom;
                    if (sWaives.Contains(spoken.Meaning)) return Meeting.kSkip;
                }
            }
            return "";
        }
    }

    /// <summary>Matches messages of bots that change their mind.</summary>
    [GeneratedRegex("On second thought:|No, wait\\.|I've changed my mind\\.")]
    private static partial Regex ChangeOfMind();

    /// <summary>Matches the phrases around the reason for a vote.</summary>
    [GeneratedRegex("^(On second thought:|No, wait\\.|I've changed my mind\\.) | (That's my vote|Gets my vote|So that's my vote)\\.$")]
    private static partial Regex AroundReason();

    /// <summary>
    /// The player is silent, types for a while before writing something, or has a modified client that reports typing all the time. Bots decide after 2 to
    /// 13 seconds, and wait up to 8 more for a player who hasn't voted. They wait longer for one who is typing or has just written something.
    /// </summary>
    /// <param name="writesFor">Seconds for which the player reports typing.</param>
    /// <param name="speaksAt">Second of the vote in which the player's message arrives; 0 for never.</param>
    /// <param name="first">Earliest second for the first vote.</param>
    /// <param name="last">Latest second for the last vote, with some reserve.</param>
    [Theory]
    [InlineData(0, 0, 10, 23)]
    [InlineData(12, 12, 15, 28)]
    [InlineData(40, 0, 10, 23)]
    public void Undecided_bots_wait_for_a_player_who_is_typing_but_not_for_ever(double writesFor, double speaksAt, double first, double last)
    {
        var staged = new Staged<MysteryMatch>(seed: 2, players: 8, GameMode.MURDER_MYSTERY, GameMap.MANSION, room => new MysteryMatch(room));
        MysteryMatch match = staged.Match;
        Suspect player = match.Pumbles.First();
        player.Seat.BecomePerson();
        CallToVote(staged, player);
        DateTimeOffset began = match.Now;
        List<double> voteTimes = [];
        bool hasSpoken = false;
        // Before each step of the match, the player types or speaks, and new votes are noted.
        staged.RepeatUntil(HaveAllBotsVoted, () =>
        {
            double now = (match.Now - began).TotalSeconds;
            if (now < writesFor) match.Receive(player.Seat, RoomSendCommands.TYPING, new KeyValues());
            if (speaksAt > 0 && now >= speaksAt && !hasSpoken)
            {
                match.Said(player.Seat, "I was in the garden");
                hasSpoken = true;
            }
            int votes = match.Suspects.Count(s => s.Vote.Length > 0);
            while (voteTimes.Count < votes) voteTimes.Add(now);
        });
        Assert.True(voteTimes[0] >= first && voteTimes[^1] <= last, string.Join(' ', voteTimes));

        bool HaveAllBotsVoted() => voteTimes.Count == 7;
    }

    [Fact]
    public void A_bot_that_is_blamed_again_defends_itself_in_other_words() => Assert.All(Enumerable.Range(1, 6), seed =>
    {
        var (staged, player) = AtTheVote(seed);
        MysteryMatch match = staged.Match;
        Suspect blamed = match.Pumbles.Last();
        int before = staged.Said(blamed).Count();
        foreach (string words in new[] { $"It was {blamed.Name}", $"{blamed.Name} is sus" })
        {
            match.Said(player.Seat, words);
            DateTimeOffset since = match.Now;
            staged.Until(() => (match.Now - since).TotalSeconds > 12);
        }
        string[] answers = [.. staged.Said(blamed).Skip(before)];
        Assert.True(answers.Length >= 2, string.Join('|', answers));
        Assert.Distinct(answers);
    });

    /// <param name="words">What the player writes. {0} is the bot that is asked, and {1} a devil.</param>
    /// <param name="answers">The bot's answer must have one of these meanings.</param>
    [Theory]
    [InlineData("{1} for me. you {0}?", "Agreed", "Contrary", "Skips", "Proposes", "Assents", "Undecided")]
    [InlineData("{1}, like last time. {0} you too?", "Agreed", "Contrary", "Skips", "Proposes", "Assents", "Undecided")]
    [InlineData("{0} you remember me right?", "Shrugs")]
    [InlineData("{0} were you in the kitchen?", "Admits", "Before", "NotMe", "Insists")]
    [InlineData("{0} why skip", "Cautious", "Names", "Stays")]
    [InlineData("{0} what do you think about {1}?", "Clean", "Near", "Odd", "Unseen", "Unproven", "Lies", "Told", "Undecided")]
    public void Bots_answer_hurried_questions(string words, params string[] answers) =>
        Assert.All(Enumerable.Range(1, 6), seed =>
        {
            var (staged, player) = AtTheVote(seed);
            MysteryMatch match = staged.Match;
            Suspect asked = match.Pumbles.Last();
            DateTimeOffset since = match.Now;
            match.Said(player.Seat, string.Format(CultureInfo.InvariantCulture, words, asked.Name, match.Devils.First().Name));
            staged.Until(() => (match.Now - since).TotalSeconds > 6);
            string[] said = [.. staged.Said(asked, since)];
            Assert.True(Array.Exists(said, line => MeansAny(line, answers)), string.Join('|', said));
            // Besides its answer, the bot doesn't say where it was, unless another bot has mentioned it.
            bool isMentioned = match.Suspects.Where(by => by.IsBot && by != asked).SelectMany(staged.Said)
                .Any(line => line.Contains(asked.Name, StringComparison.Ordinal));
            bool saysPlace = Array.Exists(said, line => MeansAny(line, "Place", "Again"));
            Assert.True(isMentioned || !saysPlace, string.Join('|', said));
        });

    [Fact]
    public void Bots_do_not_ask_a_player_for_a_name_already_given() => Assert.All(Enumerable.Range(1, 6), seed =>
    {
        var (staged, player) = AtTheVote(seed);
        MysteryMatch match = staged.Match;
        DateTimeOffset since = match.Now;
        match.Said(player.Seat, $"{match.Devils.First().Name} for me. you {match.Pumbles.Last().Name}?");
        staged.Until(() => staged.Room.Status != GameStatus.MEETING_VOTING);
        IEnumerable<MessageMeaning> allSaid = match.Suspects.SelectMany(by => staged.Said(by, since)).SelectMany(MessageMeaning.Of);
        Assert.DoesNotContain(allSaid, asks => asks.Meaning == "AsksVote" && (asks.Whom.Length == 0 || asks.Whom == player.Name));
    });

    /// <summary>Whether a message has at least one of these meanings.</summary>
    static bool MeansAny(string message, params string[] meanings) => Array.Exists(meanings, meaning => MessageMeaning.Means(message, meaning));

    [Fact]
    public void A_bot_asked_for_a_name_does_not_begin_its_answer_with_yes_or_no()
    {
        string[] said = [.. Enumerable.Range(1, 6).SelectMany(AnswersOfBots)];
        Assert.Contains(said, line => MeansAny(line, "Stays", "Names"));
        Assert.DoesNotContain(said, line => MeansAny(line, "Agreed", "Contrary"));

        static IEnumerable<string> AnswersOfBots(int seed)
        {
            var (staged, player) = AtTheVote(seed);
            MysteryMatch match = staged.Match;
            match.Said(player.Seat, $"It was {match.Pumbles.ElementAt(2).Name}");
            DateTimeOffset asksAt = match.Now + TimeSpan.FromSeconds(7);
            staged.Until(() => match.Now > asksAt);
            match.Said(player.Seat, "so who are we voting");
            staged.Until(() => (match.Now - asksAt).TotalSeconds > 6);
            return match.Suspects.SelectMany(bot => staged.Said(bot, asksAt));
        }
    }

    /// <param name="lines">
    /// The player's messages, separated by " // ". {0} is the bot. A message that names nobody is meant for the bot that has last answered the player.
    /// </param>
    /// <param name="answers">The bot's answer to the last message must have one of these meanings.</param>
    [Theory]
    [InlineData("{0} where were you? // u lie", "Insists", "Before")]
    [InlineData("{0} where were you? // {0} we were in the kitchen, not there", "Insists", "Before", "Confirms", "Missed")]
    [InlineData("{0} is sus // {0} is sus!!", "Alibi")]
    [InlineData("{0} who were you with? // {0} we fixed the fireplace together", "Confirms", "Before", "Missed")]
    public void A_bot_has_an_answer_to_contradiction_and_repeated_blame(string lines, params string[] answers) => Assert.All(Enumerable.Range(1, 6), seed =>
    {
        var (staged, player) = AtTheVote(seed);
        MysteryMatch match = staged.Match;
        Suspect bot = match.Pumbles.Last();
        DateTimeOffset since = match.Now;
        foreach (string line in lines.Split(" // "))
        {
            since = match.Now;
            match.Said(player.Seat, string.Format(CultureInfo.InvariantCulture, line, bot.Name));
            staged.Until(() => (match.Now - since).TotalSeconds > 6);
        }
        string[] said = [.. staged.Said(bot, since)];
        Assert.True(Array.Exists(said, line => MeansAny(line, answers)), string.Join('|', said));
    });

    [Fact]
    public void A_bot_confirms_an_alibi_only_once_even_if_the_player_repeats_it() => Assert.All(Enumerable.Range(1, 6), seed =>
    {
        var (staged, player) = AtTheVote(seed);
        MysteryMatch match = staged.Match;
        Suspect friend = match.Pumbles.Last();
        DateTimeOffset since = match.Now;
        foreach (string words in new[] { $"me and {friend.Name} were in the garden", $"{friend.Name} was with me", $"I was with {friend.Name}" })
        {
            match.Said(player.Seat, words);
            DateTimeOffset at = match.Now;
            staged.Until(() => (match.Now - at).TotalSeconds > 5);
        }
        string[] said = [.. staged.Said(friend, since)];
        int confirmations = said.Count(line => MeansAny(line, "Confirms", "Missed", "Before"));
        Assert.True(confirmations == 1, string.Join('|', said));
    });

    /// <summary>Before the answer, the player has written something else and has been asked by somebody else too.</summary>
    [Fact]
    public void Answering_a_bots_question_by_name_is_not_understood_as_an_accusation() => Assert.All(Enumerable.Range(1, 6), seed =>
    {
        var (staged, player) = AtTheVote(seed);
        MysteryMatch match = staged.Match;
        Suspect asker = match.Pumbles.Last();
        match.Said(asker.Seat, $"{player.Name}, where were you?");
        match.Said(player.Seat, "hm");
        match.Said(match.Pumbles.ElementAt(1).Seat, $"Your turn, {player.Name}.");
        DateTimeOffset answersAt = match.Now + TimeSpan.FromSeconds(8);
        staged.Until(() => match.Now > answersAt);
        match.Said(player.Seat, $"basement {asker.Name}, i told you");
        staged.Until(() => (match.Now - answersAt).TotalSeconds > 6);
        // A bot that feels accused says where it was.
        Assert.DoesNotContain(staged.Said(asker, answersAt).SelectMany(MessageMeaning.Of), answer => answer is { Whom: "", Room.Length: > 0 });
    });

    /// <summary>
    /// After the player's death, bots recall only the last one whom the player wanted to eject. A vote counts more than words, unless votes are anonymous.
    /// </summary>
    /// <param name="words">The player's messages, separated by " // ". {0} is a bot.</param>
    /// <param name="vote">Whom the player votes for: {0}, another bot {1}, nobody (<see cref="Meeting.kSkip"/>), or empty without a vote.</param>
    /// <param name="remembered">Whom the bots recall; empty for nobody.</param>
    [Theory]
    [InlineData("{0} for me", "", "{0}")]
    [InlineData("{0} for me // no wait {0} is clean", "", "")]
    [InlineData("{0} was with me in the library. cleared", "", "")]
    [InlineData("{0} for me", "{1}", "{1}")]
    [InlineData("{0} for me", "{1}", "{0}", true)]
    [InlineData("{0} for me", Meeting.kSkip, "")]
    public void Bots_recall_once_whom_a_player_wanted_to_eject_before_being_killed(string words, string vote, string remembered, bool isAnonymous = false)
    {
        var (staged, player) = AtTheVote(seed: 1);
        MysteryMatch match = staged.Match;
        match.Room.Settings.AnonymousVotes = isAnonymous;
        Suspect devil = match.Devils.First(), finder = match.Pumbles.ElementAt(1);
        Suspect named = match.Pumbles.Last(), other = match.Pumbles.ElementAt(2);
        // One row contradicts this alibi by naming the library, but then clears the bot.
        match.Said(named.Seat, "I was in the garden");
        foreach (string line in words.Split(" // ")) match.Said(player.Seat, string.Format(CultureInfo.InvariantCulture, line, named.Name));
        if (vote.Length > 0) Assert.True(match.Meeting.Vote(player, string.Format(CultureInfo.InvariantCulture, vote, named.Id, other.Id)));
        staged.Until(() => match.IsOpen);
        Assert.True(named.IsPlaying && other.IsPlaying);
        devil.Timers.Clear();
        foreach (Suspect here in new[] { devil, finder }) match.Lead(here, player.Place);
        Assert.True(match.Kill(devil, player));
        Assert.True(match.Meeting.Report(finder, player));
        DateTimeOffset since = match.Now;
        staged.Until(() => staged.Room.Status == GameStatus.MEETING_VOTING_RESULTS);
        IEnumerable<MessageMeaning> allSaid = match.Suspects.SelectMany(by => staged.Said(by, since)).SelectMany(MessageMeaning.Of);
        string[] recalled = [.. allSaid.Where(spoken => spoken.Meaning == "Recalls").Select(spoken => spoken.Whom)];
        string[] expected = remembered.Length == 0 ? [] : [string.Format(CultureInfo.InvariantCulture, remembered, named.Name, other.Name)];
        Assert.Equal(expected, recalled);
    }

    /// <summary>Before the maze, somebody is killed at the table. After the maze, the match puts everybody there.</summary>
    [Fact]
    public void Players_are_not_suspected_for_standing_where_the_match_has_placed_them()
    {
        string[] said = [.. Enumerable.Range(1, 6).SelectMany(SaidAfterTheMaze)];
        Assert.NotEmpty(said);
        Assert.DoesNotContain(said, line => MessageMeaning.Means(line, "Near"));

        static IEnumerable<string> SaidAfterTheMaze(int seed)
        {
            var staged = new Staged<MysteryMatch>(seed, players: 10, GameMode.MURDER_MYSTERY, GameMap.MANSION, room => new MysteryMatch(room));
            MysteryMatch match = staged.Match;
            staged.Until(() => match.IsRunning);
            foreach (Suspect other in match.Devils) other.Timers.Start(TimerType.KILL_COOLDOWN, seconds: 300, match.Now);
            staged.Until(() => match.Maze.MayBegin);
            Suspect devil = match.Devils.First(), victim = match.Pumbles.First();
            Vector2 table = match.StartOf(victim), cellar = match.Map.Rooms.First(room => room.Name == "BASEMENT").Icons;
            foreach (Suspect other in match.Suspects) match.Lead(other, cellar);
            foreach (Suspect here in new[] { devil, victim }) match.Lead(here, table);
            devil.Timers.Clear();
            Assert.True(match.Kill(devil, victim));
            match.Lead(devil, cellar);
            match.Maze.Begin(devil);
            staged.Until(() => match.IsOpen || match.HasEnded);
            Suspect finder = match.Pumbles.MinBy(s => Vector2.Distance(s.Place, table))!;
            // The bots look around for half a second. One of them may already report the body.
            for (int steps = 0; steps < 10; steps++) staged.Step();
            Staged<MysteryMatch>.Put(finder, table);
            if (match.IsOpen) Assert.True(match.Meeting.Report(finder, victim));
            staged.Until(() => staged.Room.Status == GameStatus.MEETING_VOTING_RESULTS);
            return match.Pumbles.SelectMany(staged.Said);
        }
    }

    /// <summary>Begins a match of one player and seven bots, lets the player call a meeting, and waits for the vote.</summary>
    static (Staged<MysteryMatch> Staged, Suspect Player) AtTheVote(int seed)
    {
        var staged = new Staged<MysteryMatch>(seed, players: 8, GameMode.MURDER_MYSTERY, GameMap.MANSION, room => new MysteryMatch(room));
        Suspect player = staged.Match.Pumbles.First();
        player.Seat.BecomePerson();
        CallToVote(staged, player);
        return (staged, player);
    }

    /// <summary>Lets the player call a meeting before anybody has been killed and say why, and waits for the vote.</summary>
    static void CallToVote(Staged<MysteryMatch> staged, Suspect player)
    {
        MysteryMatch match = staged.Match;
        staged.Until(() => match.IsRunning);
        foreach (Suspect devil in match.Devils) devil.Timers.Start(TimerType.KILL_COOLDOWN, seconds: 300, match.Now);
        staged.Until(() => match.Meeting.CanRing(player));
        TaskRoomData bell = match.Map.Usables.First(thing => thing.Kind == "EMERGENCY_MEETING");
        Vector2 inFrontOfBell = bell.Box.Middle - new Vector2(0, 0.9f);
        Staged<MysteryMatch>.Put(player, inFrontOfBell);
        Assert.True(match.Meeting.Ring(player));
        staged.Until(() => match.Room.NextStatus == GameStatus.MEETING_VOTING);
        match.Said(player.Seat, "I only wanted to see you all");
        staged.Until(() => staged.Room.Status == GameStatus.MEETING_VOTING);
    }
}
