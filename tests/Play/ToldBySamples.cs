using System.Text.Json.Nodes;

namespace Play;

/// <summary>
/// What screens make of their samples, as `shown.json` has it: all that looks different from their templates, from back to front, and what has changed
/// a little later. What is meant to be told differently from now on is recorded again, see CONTRIBUTING.md.
/// </summary>
sealed class ToldBySamples(PlayedGame game, Book book)
{
    /// <summary>Seconds between the two looks.</summary>
    const int kBetween = 2;

    /// <summary>Each new account has another id; a caret blinks.</summary>
    static readonly string[] sRandom = ["PlayerId: ", "Caret"];

    /// <summary>Pages, sorting and switches, pressed one after the other; behind each the screen tells something else.</summary>
    /// <remarks>Behind a colon, other commands; what lies between two arrows passes without a look.</remarks>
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

    /// <summary>Further samples of a screen that looks quite different with them: SCREEN.WHAT.json.</summary>
    static readonly string sMoreSamples = Path.Combine(GameFolders.Content, "../tests/Play/samples");

    public static IEnumerable<string> MoreOf(string screen) => Directory.GetFiles(sMoreSamples, $"{screen}.*.json").Order();

    public async Task Compare(string screen)
    {
        await Compare(screen, screen, "");
        foreach (string sample in MoreOf(screen))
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
        book.Compare(name, [.. told, .. Book.NewsIn(later, told).Select(line => $"later {line}")]);
        foreach (string way in sButtons.GetValueOrDefault(name, []))
        {
            foreach (string button in way.Split(" > "))
            {
                if (button[0] == ':') await game.Do(button[1..]);
                else await game.Tap(button);
                await game.Do("run 1");
            }
            string place = $"{name} > {way}";
            book.Compare(book.Has(place) ? $"{place} again" : place, await Look(screen));
        }
    }

    async Task<List<string>> Look(string screen) =>
        [.. (await game.Do($"told {screen}"))["told"]!.AsArray().GetValues<string>().Where(line => !sRandom.Any(line.StartsWith))];
}
