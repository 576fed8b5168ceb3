using System.Text.RegularExpressions;

namespace Play;

/// <summary>Follows the same routes through the menus for any player. Records what each step shows, and what it changes on the server.</summary>
sealed partial class Walker(PlayedGame game, DirectoryInfo data, string who)
{
    /// <summary>
    /// Each route begins at home, and ends at the first button that can't be pressed. A step that begins with a colon is a command of drive mode.
    /// </summary>
    static readonly string[] sWays =
    [
        // Whatever opens by itself at home.
        ":run 8",
        ":run 8",
        "Player/Star > Take",
        "Player/Star > Previous > LevelReward_2_IAC-1/Take",
        "Player/Star > Next > ProgressRoadScreen/Back",
        "Home_Screen/League > Reward/Info > LeagueCratePopup/Card/Close > Reward/Claim > TapArea > TapArea",
        "Home_Screen/League > Reward/Claim",
        "Home_Screen/Ranks > PreviousGlobal > LeaderboardScreen/Back > CurrentEvent > Plate/Rewards",

        "Menu/Heroes > :tap 250 540 > InfoLeft > Fitting/Upgrade",
        "Menu/Heroes > :tap 250 540 > InfoRight > HeroUpgradePopup/Card/Close > Right/Upgrades > MajorButton",
        "Menu/Heroes > Filter/Right/Next > Filter/Right/Next > Filter/Previous",
        "Menu/Heroes > :tap 664 500 > Left/Equip",
        "Menu/Heroes > :tap 250 540 > Left/Skins > Row > Card/Buttons/Buy",
        "Menu/Heroes > :tap 664 500 > InfoLeft > Fitting/Upgrade",
        "Menu/Heroes > :tap 664 500 > Right/Upgrades > IGS-2-MIN-4/Sign/Minor/MinorButton > Offer/Buy > :run 2",

        "Menu/Shop > Offer_BP-PR/Building/Buy",
        "Menu/Shop > Offer_OFF-GEMS/Building/Buy > PretendStoreSheet/Card/Buy > :run 2",
        "Menu/Shop > Offer_OFF-PICNIC/Building/Info > OfferPopup/Card/Buy > Positive",
        "Menu/Shop > Offer_OFF-GOLD-RUSH/Building/Buy > Negative > Offer_OFF-GOLD-RUSH/Building/Buy > Positive > :run 2",
        "Menu/Shop > Tabs/Daily > Offer_OFF-DAILY-GIFT/Building/Buy > Offer_OFF-AD-GOLD/Building/Buy > :run 8",
        "Menu/Shop > Tabs/Crate > Offer_crate_common/Building/Info > OfferPopup/Card/Buy > Positive",
        "Menu/Shop > Tabs/Resource > Offer_gold/Building/Pack1 > :run 8 > Take > Offer_gold/Building/Pack3 > Positive > Take",
        "Menu/Shop > Tabs/Resource > Offer_gem/Building/Pack2 > PretendStoreSheet/Card/Buy > :run 2 > Take",

        "Season/Pass > Free/Claim",
        "Season/Pass > Slot/ClaimAll",
        "Season/Pass > SkipTier > TierSkipPopup/Card/Buy > :run 2",
        "Season/Pass > Showcase/GoldenTicket > PassOnly > Positive",
        "Season/Pass > Golden/Claim",
        "Season/Missions > Tabs/Tab1 > Tabs/Tab2",

        "Home_Screen/Inventory > Tabs/HatsTab > Things/IGH-003 > Stage/Action > Tabs/ColorsTab > Things/3",
        "Home_Screen/Pets > Stage/Info > PodInfoPopup/Card/Close > Stage/Action > EggButton > :run 4",
        "Home_Screen/Pets > PetInventoryTab > Things/IGP-002 > Stage/Action > Stage/Info > PetInfoPopup/Card/Close > Tabs/PetDexTab",
        "Home_Screen/Pets > PetInventoryTab > Things/IGP-002 > Stage/Sell > PetSellPopup/Card/Count > PetSellPopup/Card/Confirm",

        "Home_Screen/Spin > Side/Spin > :run 8",
        "Home_Screen/Spin > SpinForClip > :run 16",
        "Home_Screen/Gift > CalenderPopup/Card/Claim",
        "Home_Screen/Gift",

        "crate_0 > Actions/Start > Positive",
        "crate_1 > Actions/Clip > :run 8",
        "crate_1 > Actions/Now > Positive",
        "crate_2 > TapArea > TapArea > TapArea",
        "crate_0 > Actions/Now > Positive",
        "crate_3",

        "EventBanner/Event > EventPopup/Card/Play",
        "EventBanner/Event",
        "OfferTag/Offer",
        "Home_Screen/Inbox > Paper/Open",
        "Home_Screen/Inbox > Desk/DeleteRead",
        "ModeCard/Mode > Posters/QVTDM_2V2 > Families/Fair > Families/Team > Families/Yard",

        // The next day.
        ":clock +86400 > :run 8",
        "Home_Screen/Gift > CalenderPopup/Card/Claim",
        "Home_Screen/Spin > Side/Spin",
        "Menu/Shop > Tabs/Daily > Offer_OFF-DAILY-GIFT/Building/Buy",
        "Season/Missions",
    ];

    const string kHome = "Home_Screen";

    /// <summary>How often Escape is pressed at most to get home. Some screens don't close before they have shown everything.</summary>
    const int kMostEscapes = 5;

    readonly PressedBySamples mObserver = new(game, data, notesAll: true);
    readonly Dictionary<string, List<string>> mSeen = [];
    readonly Dictionary<string, int> mTimes = [];
    readonly List<string> mSteps = [];

    public List<(string Place, List<string> Lines)> Met { get; } = [];

    public async Task Walk()
    {
        // Once a sample screen has been opened, the game remembers how nodes look when they are created, and reports only what differs from that. The main
        // menu is loaded again, so that its nodes are remembered as well.
        foreach (string command in (string[])["open AgePopup", "scene Scene_MainMenu", "home"]) await game.Do(command);
        // Discards what the server has changed before the walk.
        mObserver.TakeRecordChanges();
        foreach (string way in sWays)
        {
            mSteps.Clear();
            foreach (string step in way.Split(" > "))
            {
                bool isPressed = await Go(step);
                if (!isPressed) break;
            }
            await GoBack();
        }
    }

    /// <summary>Closes one screen after the other until the player is at home, and records each step.</summary>
    async Task GoBack()
    {
        for (int escapes = 0; escapes < kMostEscapes; escapes++)
        {
            if (await mObserver.Front() == kHome) break;
            await Go(":key Escape", name: "back");
        }
        if (await mObserver.Front() != kHome) await Go(":home", name: "home");
    }

    /// <summary>Takes one step of a route, and records what that has changed.</summary>
    /// <param name="name">What to call the step in the recording; null for the step itself.</param>
    /// <returns>False if the step is a button that can't be pressed.</returns>
    async Task<bool> Go(string step, string? name = null)
    {
        string from = await mObserver.Front();
        bool isPressed = true;
        if (step[0] == ':') await game.Do(step[1..]);
        else isPressed = await new Collector(game).TapIfThere(step);
        await game.Do("run 0.6");
        string front = await mObserver.Front();
        var lines = await mObserver.AtRest(front);
        if (front == kHome) lines.RemoveAll(sTurning.IsMatch);
        List<string> news = isPressed ? [] : ["can't be pressed"];
        if (front != from) news.Add($"opens {front}");
        news.AddRange(mSeen.TryGetValue(front, out var before) ? Snapshot.NewsIn(lines, before) : lines);
        news.AddRange(mObserver.TakeRecordChanges());
        mSeen[front] = lines;
        mSteps.Add(name ?? step.TrimStart(':'));
        Note($"{who}: {string.Join(" > ", mSteps)}", news);
        return isPressed;
    }

    void Note(string place, List<string> news)
    {
        int times = mTimes.GetValueOrDefault(place) + 1;
        mTimes[place] = times;
        string title = times == 1 ? place : $"{place} ({times})";
        if (news.Count > 0) Met.Add((title, news));
    }

    /// <summary>Lines about the offers that take turns at home.</summary>
    [GeneratedRegex("^(Back: offer_|Offer(Icon|Name)|Currency|ValueText|Value: color|Ends|plain (ValueText|Value|Currency|Ends))")]
    private static partial Regex sTurning { get; }
}
