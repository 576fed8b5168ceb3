using System.Globalization;
using System.Runtime.CompilerServices;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Play;

/// <summary>Plays for rewards, and compares the numbers on the screen with the player's wallet and progress.</summary>
public sealed class Collector(PlayedGame game)
{
    const string kResults = "TDMGameEndStatsScreen", kOpening = "CardOpeningScreen", kHome = "Home_Screen", kPurchase = "HeroProgressPurchasePopup";

    /// <summary>
    /// Number of looks in a row, four a second, that must find the home screen uncovered. It shows what the last match has brought only after a while.
    /// </summary>
    const int kCalmLooks = 28;

    public async Task<int> Gold() => (int)(await game.State())["wallet"]!["gold"]!;
    public async Task<List<JsonNode>> Crates() => [.. (await game.State())["crates"]!.AsArray().OfType<JsonNode>()];

    /// <summary>Lets a bot play the match up to the results. Returns the progress that the player had during the match.</summary>
    public async Task<Progress> PlayToResults()
    {
        await Until(async () => await game.State() is var state && (int?)state["room"]?["left"] > 0 && (string?)state["scene"] != "Scene_Lobby");
        await game.Do("run 6");
        await game.Do("bot on");
        var before = await ProgressNow();
        var onlooker = new Onlooker(game);
        await onlooker.WatchUntil("TDMVictoryScreen");
        onlooker.SawNoFault();
        await Press("Next");
        // On a busy machine the screen of a new level may cover them by now.
        await Until(async () => (await game.State())["screens"]!.AsArray().Any(screen => (string?)screen == kResults));
        return before;
    }

    /// <summary>Waits until the piles of gold add up to what the wallet has gained, and the screen shows what is in the wallet.</summary>
    /// <returns>The points on the pile of the pass, which the missions soon replace; 0 if there is none.</returns>
    public async Task<int> CheckPay(int before)
    {
        int passPoints = 0;
        await Until(async () =>
        {
            if (await Front() == "LevelUpScreen" && await Texts("LevelUpScreen/Claim") is [_, ..]) await game.Tap("LevelUpScreen/Back");
            var names = await Texts("/What");
            var amounts = await Texts("RewardPile/Value");
            int gold = await Gold();
            int piled = names.Zip(amounts).Where(pile => pile.First != "PASS").Sum(pile => Number(pile.Second));
            passPoints = names.Zip(amounts).Where(pile => pile.First == "PASS").Sum(pile => Number(pile.Second));
            // The pile and the bar of the pass only appear once the player may use it.
            return piled > 0 && passPoints > 0 == (await Texts("Pass/Points")).Count > 0 && piled == gold - before
                && await Texts($"{kResults}/Wallet/Gold/Value") is [var purse] && Number(purse) == gold;
        });
        return passPoints;
    }

    /// <summary>Waits until the trophies, the level bar and the points of the pass show what the player's record has gained.</summary>
    public async Task CheckProgress(Progress before, int passPoints)
    {
        await Until(async () =>
        {
            var now = await ProgressNow();
            int trophies = await Texts("/TrophyCount") is [var count] ? int.Parse(count, CultureInfo.InvariantCulture) : 0;
            // Without the bar of the pass, the game hasn't fetched the new points.
            bool isPassRight = await Texts("Pass/Points") is [] || passPoints == now.Pass - before.Pass;
            return trophies == now.Trophies - before.Trophies && now.Xp > before.Xp && await ShownXp() == now.Xp && isPassRight;
        });
    }

    /// <summary>Returns to the home screen and closes everything that opens there.</summary>
    public async Task GoHome()
    {
        int calm = 0;
        await Until(async () =>
        {
            calm = await PutAway() ? calm + 1 : 0;
            return calm > kCalmLooks;
        });
    }

    /// <summary>Closes one screen that covers home. True if there was none.</summary>
    async Task<bool> PutAway()
    {
        string front = await Front();
        if (front == kResults) await TapIfThere($"{kResults}/Home");
        else if (front is not (kHome or "") && !(front == kOpening && await TapIfThere("TapArea"))) await game.Do("key Escape");
        return front == kHome;
    }

    /// <summary>Presses the element as soon as possible. For a button at home it closes what has opened over it, such as a pod that wants to hatch.</summary>
    public Task Press(string element) => Until(async () =>
    {
        if (await TapIfThere(element)) return true;
        if (element.StartsWith($"{kHome}/", StringComparison.Ordinal)) await PutAway();
        return false;
    }, $"a press on {element}");

    /// <summary>Unlocks and opens the crate, and checks that the player gets what its popup has promised.</summary>
    public async Task OpenCrate(int slot)
    {
        int before = await Gold();
        await game.Tap($"crate_{slot}");
        await game.Wait("CrateSlotInfoPopup");
        await game.Do("run 0.5");
        int gold = Number((await Texts("/Coins"))[0]);
        int cards = Number((await Texts("/Cards"))[0]);
        await game.Tap("Start");
        await Until(async () => (await Crates()).All(crate => (int)crate["slot"]! != slot || (string)crate["state"]! != "waiting"));
        await game.Do("clock +90000");
        await Until(async () =>
        {
            await TapIfThere(await Front() == kHome ? $"crate_{slot}" : "TapArea");
            return (await Texts($"{kOpening}/Next")).Count > 0;
        });
        var won = (await Texts("Face/Name")).Zip(await Texts("Tag/Amount"), (name, amount) => (Name: name, Amount: Number(amount))).ToList();
        Assert.Equal((gold, gold), (won.Single(card => card.Name == "GOLD").Amount, await Gold() - before));
        Assert.Equal(cards, won.Where(card => card.Name is not ("GOLD" or "GEMS")).Sum(card => card.Amount));
        Assert.False(await TapIfThere("Settings"), "what lies behind the cards can be pressed");
        await Until(async () => await TapIfThere($"{kOpening}/Next"));
        await GoHome();
        Assert.DoesNotContain(await Crates(), crate => (int)crate["slot"]! == slot);
    }

    /// <summary>Opens the purchase of an upgrade of the first hero, beginning at home.</summary>
    /// <returns>Its price.</returns>
    public async Task<int> LookAtUpgrade(string step)
    {
        foreach (var (tap, screen) in (IEnumerable<(string, string)>)[("Touch", "StarScreen"),
            ("250 540", "StarInfoScreen"), ("Upgrades", "HeroProgressionScreen"),
            (step.Contains("MAJ") ? $"{step}/Sign/Major/MajorButton" : $"{step}/Sign/Minor/MinorButton", kPurchase)])
        {
            await Press(tap); // waits while a banner covers it
            await game.Wait(screen);
            await game.Do("run 2");
        }
        return Number((await Texts("/Buy"))[0]);
    }

    /// <summary>Buys an upgrade of the first hero. False if the player can't afford it, and then no gold may be gone.</summary>
    public async Task<bool> Upgrade(string step)
    {
        int before = await Gold(), price = await LookAtUpgrade(step);
        await game.Tap("Buy");
        await game.Do("run 2");
        await Until(async () => await Front() is not "LoadingAnimUIPopUp");
        bool isPaid = await Gold() != before;
        Assert.Equal(isPaid ? before - price : before, await Gold());
        await Until(async () =>
        {
            string front = await Front();
            if (front != kHome && !await TapIfThere("Thanks")) await game.Do("key Escape");
            return front == kHome;
        });
        return isPaid;
    }

    public async Task<List<string>> Texts(string pathEnd) =>
        [.. (await game.Do("texts"))["texts"]!.AsArray().Where(entry => ((string)entry!["path"]!)
            .Replace("/Text of the button", "").EndsWith(pathEnd, StringComparison.Ordinal)).Select(entry => (string)entry!["text"]!)];

    public async Task<List<(float Left, float Bottom, float Right, float Top)>> Boxes(string pathEnd) =>
        [.. (await game.Do("tree"))["nodes"]!.AsArray().Where(node => ((string)node!["path"]!).EndsWith(pathEnd, StringComparison.Ordinal))
            .Select(node => node!["box"]!.AsArray().GetValues<float>().ToArray()).Select(box => (box[0], box[1], box[0] + box[2], box[1] + box[3]))];

    public async Task<bool> TapIfThere(string element)
    {
        try { return await game.Do($"tap {element}") is not null; }
        catch (InvalidOperationException) { return false; }
    }

    /// <summary>Waits until these words are visible. They may come late, or only for a moment.</summary>
    public Task Reads(string words, string pathEnd = "") =>
        Until(async () => (await Texts(pathEnd)).Exists(text => text.Contains(words, StringComparison.Ordinal)), $"read \"{words}\"");

    /// <summary>Of several equal elements, taps the one whose label says this.</summary>
    public async Task TapThat(string element, string label, string says)
    {
        await Reads(says, $"{element}/{label}");
        var (left, bottom, right, top) = (await Boxes($"/{element}"))[(await Texts($"{element}/{label}")).IndexOf(says)];
        await game.Do(FormattableString.Invariant($"tap {(left + right) / 2} {(bottom + top) / 2}"));
    }

    public async Task Until(Func<Task<bool>> condition, [CallerArgumentExpression(nameof(condition))] string what = "")
    {
        for (int i = 0; i < PlayedGame.kMostLooks; i++)
        {
            if (await condition()) return;
            await game.Do("run 0.25");
        }
        var never = game.NeverHappened(what, await game.State());
        Assert.Fail($"{never.Message}\n{string.Join(" | ", await Texts(""))}");
    }

    async Task<Progress> ProgressNow() => (await game.State())["progress"].Deserialize<Progress>(JsonSerializerOptions.Web)!;

    /// <summary>The experience that the screen shows: where the level on the star begins, plus the points on the bar.</summary>
    async Task<int> ShownXp()
    {
        var levels = JsonNode.Parse(await File.ReadAllTextAsync(Path.Combine(GameFolders.Content, "config/jsons/zor_level.json")))!["zor_level"]!;
        return (int)levels[Number((await Texts("Experience/Star/Level"))[0]) - 1]!["xf"]! + Number((await Texts("Experience/Points"))[0].Split('/')[0]);
    }

    public async Task<string> Front() => (string?)(await game.State())["screens"]!.AsArray().FirstOrDefault() ?? "";

    static int Number(string text) => int.Parse(string.Concat(text.Where(char.IsDigit)), CultureInfo.InvariantCulture);

    public sealed record Progress(int Trophies, int Xp, int Pass);
}
