namespace Server;

/// <summary>What a player has won, bought and chosen.</summary>
public sealed class GameRecord : ISeenRecord
{
    public Dictionary<string, int> Wallet { get; init; } = [];

    public Dictionary<string, int> Statistics { get; init; } = [];

    /// <summary>Items, modes and maps that the player has unlocked, even if they don't own them. Heroes are only listed once the player has them.</summary>
    public List<string> Unlocked { get; init; } = [];

    public List<string> Owned { get; init; } = [];

    public List<AppliedMod> Mods { get; set; } = [];

    public Dictionary<string, string> Equipped { get; init; } = [];

    public Dictionary<string, string> CustomInfo { get; init; } = [];

    public string CreatorCode { get; set; } = "";

    public List<string> ClaimedLevelRewards { get; init; } = [];
    public List<CrateSlot> Slots { get; init; } = [];
    public CrateLuck CrateLuck { get; init; } = new();
    public List<PlayedMatch> Matches { get; init; } = [];

    /// <summary>Names of the event runs whose prize the player has won, as in <see cref="Events.NameOf"/>. Only the last two of each event are kept.</summary>
    public List<string> EventsWon { get; init; } = [];

    /// <summary>The player's sign-ups for runs of events, with the time of each.</summary>
    public Dictionary<string, long> SignUps { get; init; } = [];

    /// <summary>Sign-ups with which the player is let in before the event begins.</summary>
    public List<string> Approved { get; init; } = [];
    public List<HeldReward> Held { get; set; } = [];
    public PassProgress Pass { get; set; } = new();

    /// <summary>
    /// Past passes with unclaimed rewards, and the latest passes of other seasons. If the server's date was wrong and is corrected, the player may continue one
    /// of them.
    /// </summary>
    public List<PassProgress> EndedPasses { get; set; } = [];
    public Dictionary<string, TaskProgress> Tasks { get; init; } = [];
    public Dictionary<string, OfferHistory> Offers { get; init; } = [];
    public PocketMoney PocketMoney { get; init; } = new();

    /// <summary>The latest purchases and sales with their results. A client that got no response sends its order again, and receives the same result.</summary>
    public List<SettledPurchase> Purchases { get; init; } = [];

    public List<MissionProgress> Missions { get; init; } = [];

    /// <summary>Actions in the menus that missions haven't counted yet, and how often the player has done each.</summary>
    public Dictionary<string, int> Done { get; init; } = [];

    /// <summary>Types of mission that the player has had before. Some types begin with fixed missions.</summary>
    public List<string> HadMissions { get; init; } = [];

    public CalendarProgress Calendar { get; init; } = new();

    /// <summary>The state of each reward wheel, by its <see cref="Api.SpinnerType"/>.</summary>
    public Dictionary<int, WheelState> Wheels { get; init; } = [];

    /// <summary>Rewards, missions and the like that have ended on the last few dates. They are restored if one of these dates was wrong.</summary>
    public List<Lapsed> Lapsed { get; init; } = [];

    /// <summary>Scores by the name of the leaderboard.</summary>
    public Dictionary<string, TrophiesWon> TrophiesWon { get; init; } = [];

    /// <summary>Ids of the bots in the player's last match.</summary>
    public List<string> Met { get; set; } = [];

    /// <summary>Number of friend requests that the player has got from bots.</summary>
    public int AskedByPeople { get; set; }

    /// <summary>When a bot last sent the player a friend request, in Unix seconds.</summary>
    public long AskedByPeopleAt { get; set; }

    /// <summary>The messages in the player's inbox, by id.</summary>
    public Dictionary<string, InboxEntry> Inbox { get; init; } = [];

    /// <summary>Id of the player whose invitation brought this one; empty if there is none.</summary>
    public string ReferredBy { get; set; } = "";

    /// <summary>Amount of the reward item that the player has got for bringing friends, in total.</summary>
    public int ReferralPaid { get; set; }

    /// <summary>True from when this player accepts an invitation until a push notification reports that to the inviting player.</summary>
    public bool OwesThanks { get; set; }

    /// <summary>Amount of the reward item that the inviting player got for bringing this one.</summary>
    public int ReferrerPaid { get; set; }

    /// <summary>
    /// The secret part of the player's invitation links; empty until a link is created, and after the player has removed or blocked somebody.
    /// </summary>
    public string Invitation { get; set; } = "";

    /// <summary>Counts that start anew each day, such as the video ads watched in one place.</summary>
    public DailyCounts Today { get; set; } = new();

    /// <summary>Number of steps of the trophy road whose rewards the player has got or can claim.</summary>
    public int LeagueLevelsPaid { get; set; }

    /// <summary>The season to which the player's trophies belong.</summary>
    public int LeagueSeason { get; set; }

    IReadOnlyDictionary<string, int> ISeenRecord.Statistics => Statistics;
    IReadOnlyList<string> ISeenRecord.Unlocked => Unlocked;
    IReadOnlyList<string> ISeenRecord.Owned => Owned;
    IReadOnlyDictionary<string, string> ISeenRecord.Equipped => Equipped;
    IReadOnlyDictionary<string, string> ISeenRecord.CustomInfo => CustomInfo;

    /// <summary>
    /// Slot in <see cref="Equipped"/> for the hero as whom the player appears in classic rooms. In actor-component rooms, the player appears as
    /// <see cref="ChosenHero"/>.
    /// </summary>
    public const string kLooks = "skin";

    /// <summary>Id of the hero with whom the player fights. The slot contains the level item of that hero.</summary>
    public string ChosenHero => HeroRules.OfLevel(Equipped.GetValueOrDefault("hero", ""));

    public int Coins(string currency) => Wallet.GetValueOrDefault(currency);

    public int Statistic(string key) => Statistics.GetValueOrDefault(key);

    public bool Owns(string item) => Owned.Contains(item);

    public void Add(string currency, int amount) => Wallet[currency] = checked(Coins(currency) + amount);

    public void Count(string statistic, int by = 1) => Statistics[statistic] = Statistic(statistic) + by;

    /// <summary>Notes an action in the menus, for missions that count it.</summary>
    public void CountAction(string what) => Done[what] = Done.GetValueOrDefault(what) + 1;

    public static void AddOnce<T>(List<T> list, T item)
    {
        if (!list.Contains(item))
            list.Add(item);
    }
}
