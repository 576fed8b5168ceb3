using System.Text.Json.Nodes;

namespace Play;

/// <summary>
/// Opens screens with sample data, and compares what they show with `shown.json`: everything that looks different from their templates, from back to front,
/// and what has changed a little later. See CONTRIBUTING.md for recording it anew.
/// </summary>
sealed class ShownBySamples(PlayedGame game, Snapshot snapshot)
{
    /// <summary>Seconds between the two looks at a screen.</summary>
    const int kBetween = 2;

    /// <summary>Beginnings of lines that differ each time: the id of a new account, and a blinking caret.</summary>
    static readonly string[] sRandom = ["PlayerId: ", "Caret"];

    /// <summary>Buttons to press on a screen or sample, such as those for tabs and sorting. What the screen shows is compared after each entry.</summary>
    /// <remarks>An entry may have several steps, separated by " > ". A step that begins with a colon is a command of drive mode instead of a button.</remarks>
    static readonly Dictionary<string, string[]> sButtons = new()
    {
        ["ChatScreenView"] =
        [
            "Typing/Entry > :type Hello > Typing/Send", "Tabs/FriendsTab > PickBaronBun", "Typing/Entry > :type Quack > Typing/Send > :run 9", "PickZigzag70",
            "PickBaronBun", "Tabs/GlobalTab",
        ],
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

    /// <summary>Folder with further samples, named SCREEN.WHAT.json, for screens that look quite different with them.</summary>
    static readonly string sMoreSamples = Path.Combine(GameFolders.Content, "../tests/Play/samples");

    public static IEnumerable<string> MoreOf(string screen) => Directory.GetFiles(sMoreSamples, $"{screen}.*.json").Order();

    public async Task Compare(string screen)
    {
        await Compare(name: screen, screen, sample: "");
        foreach (string sample in MoreOf(screen))
            await Compare(Path.GetFileNameWithoutExtension(sample), screen, sample);
    }

    async Task Compare(string name, string screen, string sample)
    {
        foreach (string command in SamplePlayer.SameMoment) await game.Do(command);
        await game.Do($"open {screen} {sample}".TrimEnd());
        await game.Do("run 1");
        var lines = await Look(screen);
        await game.Do($"run {kBetween}");
        var later = await Look(screen);
        snapshot.Compare(name, [.. lines, .. Snapshot.NewsIn(later, lines).Select(line => $"later {line}")]);
        foreach (string entry in sButtons.GetValueOrDefault(name, []))
        {
            foreach (string step in entry.Split(" > "))
            {
                if (step[0] == ':') await game.Do(step[1..]);
                else await game.Tap(step);
                await game.Do("run 1");
            }
            string place = $"{name} > {entry}";
            if (snapshot.Has(place)) place = $"{place} again";
            snapshot.Compare(place, await Look(screen));
        }
    }

    /// <summary>What the screen shows now, without the lines that differ each time.</summary>
    async Task<List<string>> Look(string screen)
    {
        var answer = await game.Do($"told {screen}");
        var lines = answer["told"]!.AsArray().GetValues<string>();
        return [.. lines.Where(line => !sRandom.Any(line.StartsWith))];
    }
}
