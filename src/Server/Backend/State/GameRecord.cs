namespace Server;

/// <summary>What a player has won, bought and chosen.</summary>
public sealed class GameRecord : ISeenRecord
{
    public Dictionary<string, int> Wallet { get; init; } = [];

    public Dictionary<string, int> Statistics { get; init; } = [];

    /// <summary>Items that may be bought or claimed; owning them is another matter.</summary>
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

    /// <summary>Events whose prize was won.</summary>
    public List<string> EventsWon { get; init; } = [];

    /// <summary>Sign-up lists with the time of signing up, and those on which the player was let in.</summary>
    public Dictionary<string, long> SignUps { get; init; } = [];

    public List<string> Approved { get; init; } = [];
    public List<HeldReward> Held { get; set; } = [];
    public PassProgress Pass { get; set; } = new();

    /// <summary>Those of which rewards still wait, and the last ones of other seasons: after a wrong date they go on.</summary>
    public List<PassProgress> EndedPasses { get; set; } = [];
    public Dictionary<string, TaskProgress> Tasks { get; init; } = [];
    public Dictionary<string, OfferHistory> Offers { get; init; } = [];
    public PocketMoney PocketMoney { get; init; } = new();

    /// <summary>The latest ones, paid with what the wallet holds.</summary>
    public List<SettledPurchase> Purchases { get; init; } = [];

    public List<MissionProgress> Missions { get; init; } = [];

    /// <summary>What the player did outside matches and missions have yet to hear of.</summary>
    public Dictionary<string, int> Done { get; init; } = [];

    /// <summary>Kinds of mission that the player has had before; the first ones are chosen for him.</summary>
    public List<string> HadMissions { get; init; } = [];

    public CalendarProgress Calendar { get; init; } = new();
    public Dictionary<int, WheelState> Wheels { get; init; } = [];

    /// <summary>What has ended on the last few dates.</summary>
    public List<Lapsed> Lapsed { get; init; } = [];

    /// <summary>By board.</summary>
    public Dictionary<string, TrophiesWon> TrophiesWon { get; init; } = [];

    /// <summary>Those of the game's people who were in the player's last match.</summary>
    public List<string> Met { get; set; } = [];

    /// <summary>How often the game's people asked to be friends, and when last.</summary>
    public int AskedByPeople { get; set; }

    public long AskedByPeopleAt { get; set; }

    /// <summary>When each message reached the inbox, and what became of it.</summary>
    public Dictionary<string, InboxEntry> Inbox { get; init; } = [];

    /// <summary>Whose invitation brought the player, and what invitations have paid him.</summary>
    public string ReferredBy { get; set; } = "";

    public int ReferralPaid { get; set; }

    /// <summary>Whoever brought the player has yet to hear that he has come.</summary>
    public bool OwesThanks { get; set; }

    /// <summary>What he was paid for that; nothing once friends have brought him the most they can.</summary>
    public int ReferrerPaid { get; set; }

    /// <summary>The secret in the player's links; none until he makes one, and again after he has parted with somebody.</summary>
    public string Invitation { get; set; } = "";

    /// <summary>Counts that begin anew each day, such as the clips watched in one place.</summary>
    public DailyCounts Today { get; set; } = new();

    /// <summary>How many steps of the trophy road have paid, and the season that the trophies belong to.</summary>
    public int LeagueLevelsPaid { get; set; }

    public int LeagueSeason { get; set; }

    IReadOnlyDictionary<string, int> ISeenRecord.Statistics => Statistics;
    IReadOnlyList<string> ISeenRecord.Unlocked => Unlocked;
    IReadOnlyList<string> ISeenRecord.Owned => Owned;
    IReadOnlyDictionary<string, string> ISeenRecord.Equipped => Equipped;
    IReadOnlyDictionary<string, string> ISeenRecord.CustomInfo => CustomInfo;

    /// <summary>The slot of the hero whose looks the player wears where nobody fights.</summary>
    public const string kLooks = "skin";

    /// <summary>The one who fights for him.</summary>
    public string ChosenHero => HeroRules.OfLevel(Equipped.GetValueOrDefault("hero", ""));

    public int Coins(string currency) => Wallet.GetValueOrDefault(currency);

    public int Statistic(string key) => Statistics.GetValueOrDefault(key);

    public bool Owns(string item) => Owned.Contains(item);

    public void Add(string currency, int amount) => Wallet[currency] = checked(Coins(currency) + amount);

    public void Count(string statistic, int by = 1) => Statistics[statistic] = Statistic(statistic) + by;

    public void Did(string what) => Done[what] = Done.GetValueOrDefault(what) + 1;

    public static void AddOnce<T>(List<T> list, T item)
    {
        if (!list.Contains(item))
            list.Add(item);
    }
}
