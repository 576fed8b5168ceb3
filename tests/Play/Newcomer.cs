using System.Text.Json.Nodes;

namespace Play;

/// <summary>
/// Plays like a new player: presses what the hand of a tutorial points at, follows the guided tours, opens crates, lets a bot play the matches and starts the
/// next one.
/// </summary>
sealed class Newcomer(PlayedGame game)
{
    const string kHand = "/TutorialHand", kMatch = "py_scene", kHome = "Home_Screen", kTour = "/TourFrameSquare", kBanner = "/UpgradeNotification/Banner";

    /// <summary>Screens that must not open between a match and the guided tour that follows it.</summary>
    static readonly string[] sAfterTours = ["Trophy_League_Up", "CalenderPopup", "AnnouncementPopup"];

    /// <summary>Screens that open by themselves. At most one of them may come between two matches.</summary>
    static readonly string[] sOpenByThemselves = ["CalenderPopup", "AnnouncementPopup", "AvatarRentPopup", "OfferPopup"];

    /// <summary>Number of looks at the home screen without anything new, after which the player starts the next match.</summary>
    const int kQuietLooks = 4;

    /// <summary>Seconds without another screen after which the player counts as stuck. No match lasts that long.</summary>
    const double kTimeout = 900;

    public int Matches { get; private set; }

    /// <summary>For each screen, the number of matches that had begun when it first appeared.</summary>
    public Dictionary<string, int> FirstSeen { get; } = [];

    /// <summary>Number of times that the player had to click the button at which the hand points, because the space key hadn't worked.</summary>
    public int Clicks { get; private set; }

    readonly List<string> mSeen = [];
    int mSeenBeforeMatch, mQuietLooks;

    /// <summary>Path of the hand that the player followed last.</summary>
    string mLastHand = "";

    /// <summary>Number of times in a row that the player has followed this hand.</summary>
    int mAttempts;

    bool mHasStrayed;

    /// <summary>Screens that have appeared since the last match began.</summary>
    IEnumerable<string> SeenSinceMatch => mSeen.Skip(mSeenBeforeMatch);

    public int TimesSeen(string screen) => mSeen.Count(seen => seen == screen);

    /// <summary>The buttons that the guided tours have shown, and the number of matches before each.</summary>
    public List<(string Button, int Matches)> Tours { get; } = [];

    /// <summary>Plays until the number of matches is reached and the home screen shows nothing new.</summary>
    /// <param name="totalMatches">Number of matches, including those of earlier calls.</param>
    /// <param name="untilTaught">True to stop as soon as the hand points at something on the home screen.</param>
    public async Task Play(int totalMatches, bool untilTaught = false)
    {
        var lastShown = (Scene: "", Front: "");
        double changedAt = 0;
        while (true)
        {
            await game.Do("run 1.5");
            var state = await game.State();
            var shown = (Scene: (string)state["scene"]!, Front: (string?)state["screens"]!.AsArray().FirstOrDefault() ?? "");
            bool hasMatchBegun = shown.Scene == kMatch && lastShown.Scene != kMatch;
            if (hasMatchBegun) CountMatch();
            if (shown.Front != lastShown.Front) mSeen.Add(shown.Front);
            FirstSeen.TryAdd(shown.Front, Matches);
            if (shown != lastShown)
            {
                lastShown = shown;
                changedAt = (double)state["time"]!;
                mQuietLooks = 0;
                continue;
            }
            if ((double)state["time"]! - changedAt > kTimeout)
                throw new TimeoutException($"Stuck at {shown} in match {Matches}:\n{await game.Do("texts")}\n{game.Log}");
            bool isOver = state["screens"]!.AsArray().Any(screen => (string?)screen is "TDMVictoryScreen" or "TDMGameEndStatsScreen");
            if (shown.Scene == kMatch && !isOver)
            {
                await Try("bot on");
                continue;
            }
            if (shown.Scene == "Scene_Lobby" || shown.Front.Contains("Loading")) continue;
            bool hasMoreToDo = await GoOn(shown.Front, totalMatches, untilTaught);
            if (!hasMoreToDo) return;
        }
    }

    /// <summary>Counts a match that has begun, and checks that at most one screen has opened by itself since the previous match.</summary>
    void CountMatch()
    {
        int openedByThemselves = SeenSinceMatch.Count(sOpenByThemselves.Contains);
        Assert.InRange(openedByThemselves, 0, 1);
        Matches++;
        mSeenBeforeMatch = mSeen.Count;
    }

    /// <summary>Does what the screens offer next. Returns false once there is nothing more to do.</summary>
    async Task<bool> GoOn(string front, int totalMatches, bool untilTaught)
    {
        var nodes = (await game.Do("tree"))["nodes"]!.AsArray().Select(node => new ShownNode((string)node!["path"]!, node["box"])).ToList();
        if (nodes.Find(node => node.Path.EndsWith(kTour, StringComparison.Ordinal)) is { Box: { } tourBox } tour)
        {
            // A guided tour has the home screen to itself.
            Assert.DoesNotContain(nodes, node => node.Path.EndsWith(kBanner, StringComparison.Ordinal));
            Assert.Empty(SeenSinceMatch.Intersect(sAfterTours));
            bool isTapped = await TapMiddle(tourBox);
            string button = tour.Path[..^kTour.Length].Split('/')[^1];
            if (isTapped) Tours.Add((button, Matches));
            return true;
        }
        if (nodes.Find(node => node.Path.EndsWith(kHand, StringComparison.Ordinal)) is { Path: var hand })
        {
            if (untilTaught && front == kHome) return false;
            await FollowHand(hand);
            return true;
        }
        if (front == "CardOpeningScreen")
        {
            bool isTapped = await Try("tap Next");
            if (!isTapped) await Try("tap TapArea");
            return true;
        }
        if (front != kHome)
        {
            bool isStarted = front == "CrateSlotInfoPopup" && await Try("tap Start");
            if (!isStarted) await Try("key Escape");
            return true;
        }
        if (NextCrate() is { } crate)
        {
            await TapMiddle(crate);
            return true;
        }
        // The home screen may still have something to show.
        mQuietLooks++;
        if (mQuietLooks < kQuietLooks) return true;
        if (Matches >= totalMatches) return false;
        await Try("tap Play");
        return true;

        // Tries the space key first. As long as the hand points at the same button, clicks and the space key take turns.
        async Task FollowHand(string hand)
        {
            mAttempts = hand == mLastHand ? mAttempts + 1 : 1;
            mLastHand = hand;
            bool shouldClick = mAttempts % 2 == 0;
            bool shouldStray = !mHasStrayed && front == kHome && hand.Contains("/Heroes/");
            if (shouldStray)
            {
                // Once, the player opens the screen in another way than the hand shows. The tutorial must go on all the same.
                mHasStrayed = await Try("open StarScreen");
            }
            else if (shouldClick)
            {
                string button = hand[..^kHand.Length];
                bool isTapped = await TapMiddle(nodes.Find(node => node.Path == button)!.Box!);
                if (isTapped) Clicks++;
            }
            else await Try("key Space");
        }

        // A crate that is ready; otherwise a locked one, unless another is being unlocked.
        JsonNode? NextCrate()
        {
            if (Slot("/Ready") is { } ready) return ready;
            bool isUnlocking = Slot("/Opening") is not null;
            return isUnlocking ? null : Slot("/Locked");
        }

        JsonNode? Slot(string look) => nodes.Find(node => node.Path.Contains("/CrateRow/") && node.Path.EndsWith(look, StringComparison.Ordinal))?.Box;
    }

    Task<bool> TapMiddle(JsonNode box) => Try($"tap {PlayedGame.MiddleOf(box)}");

    /// <summary>Runs a command. False if the game refuses it, for example because the button has gone.</summary>
    async Task<bool> Try(string command)
    {
        try
        {
            await game.Do(command);
            return true;
        }
        catch (CommandRefusedException)
        {
            return false;
        }
    }

    /// <summary>A visible node of the game.</summary>
    /// <param name="Box">Its place on the screen; null if it has none.</param>
    sealed record ShownNode(string Path, JsonNode? Box);
}
