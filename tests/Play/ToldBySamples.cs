using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Play;

/// <summary>
/// What screens make of their samples, as `shown.json` has it: all that looks different from their templates, from back to front, and what has changed
/// a little later. What is meant to be told differently from now on is recorded again, see CONTRIBUTING.md.
/// </summary>
sealed class ToldBySamples(PlayedGame game)
{
    /// <summary>Seconds between the two looks.</summary>
    const int kBetween = 2;

    const string kHidden = "no ";

    /// <summary>Each new account has another id; a caret blinks.</summary>
    static readonly string[] sRandom = ["PlayerId: ", "Caret"];

    /// <summary>Pages, sorting and switches, pressed one after the other; behind each the screen tells something else.</summary>
    /// <remarks>Behind a colon, other commands.</remarks>
    static readonly Dictionary<string, string[]> sButtons = new()
    {
        ["ChatScreenView"] = ["Tabs/FriendsTab"],
        ["CompactWardrobe"] = ["Tabs/HatTab", "Tabs/SkinTab"],
        ["CustomLobbyShopScreen"] = ["Sort/Right/Next", "Tabs/EssentialsTab", "Tabs/FurnitureTab", "Tabs/PropsTab"],
        ["FriendInviteCanvas"] = ["Tabs/LobbyTab"],
        ["FriendsScreen"] = ["SubTabs/Recent", "SubTabs/Requests", "MainTabs/InvitesTab"],
        ["GameEndStatsScreen"] = ["Skip", ":run 6"],
        ["GameEndStatsScreen.party"] = ["Skip", ":run 6"],
        ["GamePlaySettingUI"] = ["Tabs/ModeTab", "Tabs/VoiceTab", "Tabs/PrivacyTab"],
        ["InboxScreen"] = ["Tabs/FriendsTab", "Tabs/GamesTab"],
        ["InventoryScreen"] = ["Tabs/SkinsTab", "Sort/Right/Next", "Sort/Previous", "Tabs/HatsTab", "Tabs/EmotesTab", "Tabs/ColorsTab"],
        ["LeaderboardScreen"] = ["Lesson/Next", "Lesson/Next", "Tabs/Switch", "PreviousGlobal", "LeaderboardScreen/Back", "CurrentEvent"],
        ["LobbySettingPopup"] = ["Choices/Privacy", "Tabs/EventsTab", "Tabs/JoinTab"],
        ["PetNewFeaturePopUp"] = ["Card/Next", "Card/Previous"],
        ["PetShopScreen"] = ["Tabs/PetInventoryTab", "Tabs/PetDexTab"],
        ["PlayerCustomization"] = ["RarityBar/OnlyRare", "Tabs/ColorTab", "Tabs/HatTab", "Tabs/EmoteTab", "Tabs/MovesTab"],
        ["PlayerProfileCanvas"] = ["Card/Switch"],
        ["PumblePassScreen"] = ["PumblePassScreen/Switch"],
        ["SettingScreen"] = ["Tabs/ControlsTab"],
        ["SocialTabCanvas"] = ["Tabs/FeatureButton"],
        ["StarInfoScreen"] = ["Weapon/OtherWeapon"],
        ["StarScreen"] = ["Filter/Right/Next", "Filter/Right/Next", "Filter/Previous"],
        ["StarShopScreen"] = ["Tabs/Daily", "Tabs/Crate", "Tabs/Resource"],
        ["TutorialScreen"] = ["Card/Next", "Card/Previous"],
    };

    static readonly string sFile = Path.Combine(GameFolders.Content, "../tests/Play/shown.json");

    /// <summary>Further samples of a screen that looks quite different with them: SCREEN.WHAT.json.</summary>
    static readonly string sMoreSamples = Path.Combine(GameFolders.Content, "../tests/Play/samples");

    static readonly JsonSerializerOptions sReadable = new() { WriteIndented = true, IndentSize = 1, Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    readonly JsonObject mRecorded = JsonNode.Parse(File.ReadAllText(sFile))!.AsObject();
    readonly JsonObject mTold = [];
    readonly List<string> mChanges = [];

    public async Task Compare(string screen)
    {
        await Compare(screen, screen, "");
        foreach (string sample in Directory.GetFiles(sMoreSamples, $"{screen}.*.json").Order())
            await Compare(Path.GetFileNameWithoutExtension(sample), screen, sample);
    }

    async Task Compare(string name, string screen, string sample)
    {
        foreach (string command in Treasurer.Moment) await game.Do(command);
        await game.Do($"open {screen} {sample}".TrimEnd());
        await game.Do("run 1");
        var told = await Look(screen);
        await game.Do($"run {kBetween}");
        var later = await Look(screen);
        Compare(name, [.. told, .. NewsIn(later, told).Select(line => $"later {line}")]);
        foreach (string button in sButtons.GetValueOrDefault(name, []))
        {
            if (button[0] == ':') await game.Do(button[1..]);
            else await game.Tap(button);
            await game.Do("run 1");
            string place = $"{name} > {button}";
            Compare(mTold.ContainsKey(place) ? $"{place} again" : place, await Look(screen));
        }
    }

    /// <summary>Keeps what was told in place of a comparison, if somebody asks for it.</summary>
    public void HaveNotChanged()
    {
        if (Environment.GetEnvironmentVariable("QUORRELS_RECORD") is "1") File.WriteAllText(sFile, mTold.ToJsonString(sReadable) + "\n");
        else Assert.True(mChanges.Count == 0, $"{string.Join('\n', mChanges)}\nIf that is meant: QUORRELS_RECORD=1 ./test Every_screen_tells");
    }

    async Task<List<string>> Look(string screen) =>
        [.. (await game.Do($"told {screen}"))["told"]!.AsArray().GetValues<string>().Where(line => !sRandom.Any(line.StartsWith))];

    void Compare(string place, List<string> told)
    {
        mTold[place] = new JsonArray([.. told.Select(line => JsonValue.Create(line))]);
        List<string> recorded = [.. mRecorded[place]?.AsArray().GetValues<string>() ?? []];
        if (recorded.SequenceEqual(told)) return;
        var (missing, added) = (Without(recorded, told), Without(told, recorded));
        int first = recorded.Zip(told).TakeWhile(pair => pair.First == pair.Second).Count();
        string where = first == 0 ? "at the top" : $"behind \"{told[first - 1]}\"";
        string what = $"recorded [{string.Join(" | ", missing)}], told [{string.Join(" | ", added)}]";
        mChanges.Add($"{place}, {where}: {(missing.Count + added.Count == 0 ? "the order is another" : what)}");
    }

    /// <summary>Also of nodes that look like their templates again, and so are told no longer.</summary>
    static IEnumerable<string> NewsIn(List<string> later, List<string> before)
    {
        var news = Without(later, before);
        var plain = Without(before, later).Where(line => !news.Exists(next => NodeOf(next) == NodeOf(line)));
        return news.Concat(plain.Select(line => line.StartsWith(kHidden, StringComparison.Ordinal) ? NodeOf(line) : $"plain {NodeOf(line)}"));
    }

    static string NodeOf(string line) => (line.StartsWith(kHidden, StringComparison.Ordinal) ? line[kHidden.Length..] : line).Split(':')[0];

    /// <summary>What the first list has more often than the second, in its order.</summary>
    static List<string> Without(List<string> lines, List<string> others)
    {
        var left = new List<string>(others);
        return lines.FindAll(line => !left.Remove(line));
    }
}
