using System.Globalization;
using System.Numerics;
using Maps;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Server.Rooms.Classic;
using Server.Rooms.Deduction;
using Server.Rooms.Deduction.Bots;

namespace Server.Tests.Rooms;

/// <summary>How the only player in a match of bots behaves.</summary>
enum Talker
{
    /// <summary>There is no player.</summary>
    Nobody,

    /// <summary>Accuses a random player at every meeting, and in half of the matches also calls meetings.</summary>
    Gambler,

    /// <summary>Arrives at every murder in time to see the killer, and accuses them.</summary>
    Witness,

    /// <summary>A devil who accuses a random innocent at every meeting.</summary>
    Liar,

    /// <summary>A devil who casts suspicion on a random innocent, usually by saying in which room they were.</summary>
    Gossiper,

    /// <summary>A devil who reports their own victims and accuses the nearest innocent.</summary>
    Framer,

    /// <summary>Runs to every body to report it, but accuses nobody.</summary>
    Finder,
}

/// <summary>Measurements of a simulated match of Devil Hunt.</summary>
sealed class PlayedHunt
{
    public PlayerRole Winner { get; private set; }
    public double Minutes { get; private set; }

    /// <summary>What has decided the match, such as "tasks" or "votes".</summary>
    public string How { get; private set; } = "";
    public int Ejected { get; private set; }
    public int EjectedDevils { get; private set; }

    /// <summary>Number of devils that would have been ejected on average if the votes were random.</summary>
    public double EjectedByChance { get; private set; }

    /// <summary>Seconds of play before each meeting.</summary>
    public List<double> Walks { get; } = [];

    /// <summary>For each meeting and each living innocent, the number of tasks that they had finished since the meeting before.</summary>
    public List<double> Tasks { get; } = [];

    /// <summary>Seconds that each meeting took.</summary>
    public List<double> Meetings { get; } = [];

    /// <summary>Number of meetings in which the player accused somebody. A <see cref="Talker.Finder"/> counts as accusing themselves.</summary>
    public int Accusations { get; private set; }

    /// <summary>Number of meetings that ejected the accused.</summary>
    public int AccusedEjected { get; private set; }

    /// <summary>Number of meetings that ejected an innocent after the player had accused somebody.</summary>
    public int InnocentsEjected { get; private set; }

    /// <param name="on">Map to play on. If null, the maps take turns.</param>
    public static PlayedHunt Match(int seed, Talker talker = Talker.Nobody, GameMap? on = null)
    {
        GameMap nextMap = seed % 2 == 0 ? GameMap.MANSION : GameMap.PRISON;
        var staged = new Staged<MysteryMatch>(seed, players: 10, GameMode.MURDER_MYSTERY, on ?? nextMap, room => new MysteryMatch(room));
        MysteryMatch match = staged.Match;
        var played = new PlayedHunt();
        DateTimeOffset began = match.Now;
        DateTimeOffset phaseBegan = match.Now;
        Person? person = null;
        double shareOfDevils = 0;
        var tasksDone = new Dictionary<Suspect, int>();
        while (!match.HasEnded && (match.Now - began).TotalMinutes < 30)
        {
            bool wasMeeting = match.Meeting.IsOn;
            // Kept from before the meeting, since an ejected player no longer counts as living.
            if (!wasMeeting) shareOfDevils = match.Devils.Count() / (double)match.Living.Count();
            GameStatus lastStatus = staged.Room.Status;
            staged.Step();
            if (talker != Talker.Nobody && person is null && match.IsOpen) person = new Person(match, talker);
            person?.Step();
            if (!wasMeeting && match.Meeting.IsOn)
            {
                played.Walks.Add(SecondsOfPhase());
                played.Tasks.AddRange(match.Pumbles.Select(s => (double)s.ChoresDone - tasksDone.GetValueOrDefault(s)));
                BeginPhase();
            }
            if (wasMeeting && !match.Meeting.IsOn)
            {
                played.Meetings.Add(SecondsOfPhase());
                BeginPhase();
            }
            GameStatus status = staged.Room.Status;
            if (status == lastStatus) continue;
            // The introduction doesn't count as play.
            if (lastStatus == GameStatus.MATCH_INIT) phaseBegan = match.Now;
            if (status == GameStatus.MEETING_EJECTION) played.CountEjection(match.Meeting.Ejected, person?.Subject, shareOfDevils);
        }
        played.Winner = match.Winner;
        played.Minutes = (match.Now - began).TotalMinutes;
        played.How = HowWon(match);
        return played;

        double SecondsOfPhase() => (match.Now - phaseBegan).TotalSeconds;

        // A phase is a meeting, or the play between two of them.
        void BeginPhase()
        {
            phaseBegan = match.Now;
            foreach (Suspect suspect in match.Suspects) tasksDone[suspect] = suspect.ChoresDone;
        }
    }

    void CountEjection(Suspect? ejected, Suspect? accused, double shareOfDevils)
    {
        if (accused is not null)
        {
            Accusations++;
            if (ejected == accused) AccusedEjected++;
            if (ejected is { IsDevil: false }) InnocentsEjected++;
        }
        if (ejected is null) return;
        Ejected++;
        if (ejected.IsDevil) EjectedDevils++;
        EjectedByChance += shareOfDevils;
    }

    static string HowWon(MysteryMatch match)
    {
        if (match.Winner == PlayerRole.PUMBLE) return match.Devils.Any() ? "tasks" : "votes";
        return match.Devils.Count() >= match.Pumbles.Count() ? "kills" : "sabotage";
    }

    public static string Report(PlayedHunt[] all)
    {
        double wonByDevils = all.Count(p => p.Winner == PlayerRole.DEVIL) * 100.0 / all.Length;
        IEnumerable<string> ways = all.CountBy(p => p.How).Select(way => $"{way.Value} by {way.Key}");
        IEnumerable<double> firstWalks = all.SelectMany(p => p.Walks.Take(1));
        string report = $"devils won {wonByDevils:0} %; {string.Join(", ", ways)}; {Spread(all.Select(p => p.Minutes), "0.0")} minutes; " +
            $"{all.Average(p => p.Meetings.Count):0.0} meetings of {Spread(all.SelectMany(p => p.Meetings))} s " +
            $"after walks of {Spread(all.SelectMany(p => p.Walks))} s, the first {Spread(firstWalks)} s, " +
            $"with {Spread(all.SelectMany(p => p.Tasks))} tasks; " +
            $"ejected {all.Sum(p => p.Ejected)}, devils {all.Sum(p => p.EjectedDevils)}, by chance {all.Sum(p => p.EjectedByChance):0}";
        int named = all.Sum(p => p.Accusations);
        if (named == 0) return report;
        int namedWent = all.Sum(p => p.AccusedEjected) * 100 / named;
        int innocentsWent = all.Sum(p => p.InnocentsEjected) * 100 / named;
        return $"{report}; named {named}, of these went {namedWent} %, innocents {innocentsWent} %";
    }

    /// <summary>Returns the quartiles.</summary>
    static string Spread(IEnumerable<double> values, string format = "0")
    {
        double[] sorted = [.. values.Order()];
        if (sorted.Length == 0) return "no";
        double[] quartiles = [.. new[] { 1, 2, 3 }.Select(quarter => sorted[sorted.Length * quarter / 4])];
        return string.Join(" ", quartiles.Select(value => value.ToString(format, CultureInfo.InvariantCulture)));
    }

    /// <summary>The player, who walks and works as a bot does, but speaks and votes as the <see cref="Talker"/> says.</summary>
    sealed class Person
    {
        readonly MysteryMatch mMatch;
        readonly Talker mTalker;
        readonly Suspect mMe;
        readonly List<Guest> mBots;

        /// <summary>The bot that controls the player, except in discussions and votes.</summary>
        readonly Guest mBody;

        /// <summary>Victims to whose death the player has already reacted.</summary>
        readonly HashSet<Suspect> mDead = [];
        GameStatus mLastStatus = GameStatus.IN_PROGRESS;
        readonly bool mRings, mIsDevil;

        /// <summary>True if there was a discussion at the last step.</summary>
        bool mWasDiscussion;

        /// <summary>Number of the player's kills when they last tried to report a victim.</summary>
        int mKillsReported;

        /// <summary>The rooms in which everybody was at the last look round, and at the one before it.</summary>
        Dictionary<Suspect, string?> mRooms = [], mRoomsBefore = [];
        DateTimeOffset mNextLook;

        public Person(MysteryMatch match, Talker talker)
        {
            mMatch = match;
            mTalker = talker;
            mRings = talker == Talker.Gambler && match.Chance.Next(2) == 0;
            mIsDevil = talker is Talker.Liar or Talker.Gossiper or Talker.Framer;
            mMe = mIsDevil ? match.Devils.First() : match.Pumbles.First();
            mBots = match.mBots.Bots;
            mBody = mBots.First(bot => bot.Me == mMe);
            mMe.Seat.IsBot = false;
        }

        /// <summary>
        /// The suspect whom the player accuses in the current meeting, or the player themselves if they only report a body. Null between meetings, and if there
        /// is nobody to accuse.
        /// </summary>
        public Suspect? Subject { get; private set; }

        public void Step()
        {
            if (mTalker == Talker.Witness) WitnessMurders();
            if (mTalker == Talker.Finder) RunToBodies();
            if (mTalker == Talker.Framer && mMe.Kills > mKillsReported) ReportVictim();
            if (mTalker == Talker.Gossiper && mMatch.IsOpen && mMatch.Now >= mNextLook) LookRound();
            if (mRings && mMatch.Meeting.CanRing(mMe)) Ring();
            GameStatus status = mMatch.Room.Status;
            // The status is MEETING_DISCUSSION while the players gather, too. But then the vote isn't the next status.
            bool isDiscussion = status == GameStatus.MEETING_DISCUSSION && mMatch.Room.NextStatus == GameStatus.MEETING_VOTING;
            bool hasJustBegun = isDiscussion && !mWasDiscussion;
            mWasDiscussion = isDiscussion;
            if (hasJustBegun && mMe.IsPlaying)
            {
                TakeOverFromBot();
                Speak();
            }
            if (status == mLastStatus) return;
            mLastStatus = status;
            if (status == GameStatus.MEETING_VOTING && mMe.IsPlaying) Vote();
            if (status == GameStatus.MEETING_VOTING_RESULTS) HandBackToBot();
            if (status == GameStatus.IN_PROGRESS) Subject = null;
        }

        /// <summary>Takes the player's bot out of the match, since it would otherwise speak and vote for them.</summary>
        void TakeOverFromBot() => mBots.Remove(mBody);

        void HandBackToBot()
        {
            if (!mBots.Contains(mBody)) mBots.Add(mBody);
        }

        void Speak()
        {
            Subject = ChooseSubject();
            if (Subject is null) return;
            string line = LineAbout(Subject);
            mMatch.Room.Later.After(2, () => mMatch.Room.Say(mMe.Seat, line));
        }

        void Vote()
        {
            bool accusesNobody = Subject is null || Subject == mMe;
            mMatch.Meeting.Vote(mMe, accusesNobody ? Meeting.kSkip : Subject!.Id);
        }

        string LineAbout(Suspect subject)
        {
            if (subject == mMe) return "I came to report";
            // Only a gossiper remembers rooms, and says where the subject was at the look round before the last, which proves nothing.
            return mRoomsBefore.GetValueOrDefault(subject) is { } room ? $"{subject.Name} was in the {room}" : $"It was {subject.Name}.";
        }

        /// <summary>Reports the nearest body, which is that of the player's latest victim.</summary>
        void ReportVictim()
        {
            mKillsReported = mMe.Kills;
            IEnumerable<Suspect> dead = mMatch.Suspects.Where(suspect => suspect.Body is not null);
            Suspect? victim = dead.MinBy(suspect => Vector2.Distance(mMe.Place, WalkCheck.PlaceOf(suspect.Body!)));
            mMatch.Meeting.Report(mMe, victim);
        }

        void Ring()
        {
            TaskRoomData bell = mMatch.Map.Usables.First(thing => thing.Kind == "EMERGENCY_MEETING");
            Vector2 inFrontOfBell = bell.Box.Middle - new Vector2(0, 0.9f);
            mMatch.Lead(mMe, inFrontOfBell);
            mMatch.Meeting.Ring(mMe);
        }

        /// <inheritdoc cref="Subject"/>
        Suspect? ChooseSubject()
        {
            // A devil doesn't accuse other devils.
            Suspect[] others = [.. mMatch.Living.Where(s => s != mMe && !(mIsDevil && s.IsDevil))];
            if (mTalker == Talker.Finder) return mMe;
            if (mTalker == Talker.Framer) return others.MinBy(other => Vector2.Distance(other.Place, mMe.Place));
            if (mTalker == Talker.Witness) return mMatch.Devils.FirstOrDefault(devil => devil.KnownAsDevilTo.Contains(mMe));
            return others.Length == 0 ? null : others[mMatch.Chance.Next(others.Length)];
        }

        void LookRound()
        {
            mNextLook = mMatch.Now + TimeSpan.FromSeconds(10);
            mRoomsBefore = mRooms;
            mRooms = mMatch.Living.ToDictionary(s => s, s => NameOfRoomAt(s.Place));
        }

        string? NameOfRoomAt(Vector2 place)
        {
            string? term = mMatch.Map.Rooms.FirstOrDefault(room => room.Area.Any(piece => piece.Contains(place)))?.Name;
            return string.IsNullOrEmpty(term) ? null : mMatch.Room.World.Content.Texts("deduction").GetProperty(term).GetString();
        }

        /// <summary>Lets the player run to new bodies to report them. Somebody else may be quicker.</summary>
        void RunToBodies()
        {
            const double kSecondsToNotice = 4;
            foreach (Suspect dead in mMatch.Suspects)
            {
                if (dead.Body is not { } body || (mMatch.Now - dead.Died!.Value).TotalSeconds < kSecondsToNotice) continue;
                bool isNew = mDead.Add(dead);
                if (isNew && mMe.IsPlaying) mBody.Do(((Sleuth)mBody).Report(dead, WalkCheck.PlaceOf(body)));
            }
        }

        /// <summary>Brings the player to each murder just when it happens, while the devil still stands there.</summary>
        void WitnessMurders()
        {
            foreach (Suspect dead in mMatch.Suspects)
            {
                if (dead.Body is not { } body) continue;
                bool isNew = mDead.Add(dead);
                if (!isNew || dead == mMe || !mMe.IsPlaying) continue;
                Suspect killer = mMatch.Devils.MinBy(devil => Vector2.Distance(devil.Place, WalkCheck.PlaceOf(body)))!;
                killer.KnownAsDevilTo.Add(mMe);
                mMatch.Lead(mMe, WalkCheck.PlaceOf(body));
            }
        }
    }
}
