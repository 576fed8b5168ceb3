using System.Globalization;
using System.Runtime.CompilerServices;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Play;

/// <summary>Finds and presses what is on the screen, and checks the rewards that the player gets.</summary>
public sealed class Collector(PlayedGame game)
{
    const string kResults = "TDMGameEndStatsScreen", kOpening = "CardOpeningScreen", kHome = "Home_Screen", kPurchase = "HeroProgressPurchasePopup";

    /// <summary>
    /// Number of checks in a row, four per second, in which the home screen must be in front. Popups about the last match only open after a while.
    /// </summary>
    const int kCalmLooks = 29;

    public async Task<int> Gold() => (int)(await game.State())["wallet"]!["gold"]!;
    public async Task<List<JsonNode>> Crates() => [.. (await game.State())["crates"]!.AsArray().OfType<JsonNode>()];

    /// <summary>
    /// Lets a bot play the match until the results appear, and fails if the screen shows a fault meanwhile. Returns the player's progress before the rewards.
    /// </summary>
    public async Task<Progress> PlayToResults()
    {
        await Until(async () =>
        {
            var state = await game.State();
            int? secondsLeft = (int?)state["room"]?["left"];
            return secondsLeft > 0 && (string?)state["scene"] != "Scene_Lobby";
        }, "the beginning of the match");
        await game.Do("run 6");
        await game.Do("bot on");
        var before = await ProgressNow();
        var onlooker = new Onlooker(game);
        await onlooker.WatchUntil("TDMVictoryScreen");
        onlooker.SawNoFault();
        await Press("Next");
        // On a busy machine the screen of a new level may cover the results by now.
        await Until(async () => (await game.State())["screens"]!.AsArray().Any(screen => (string?)screen == kResults));
        return before;
    }

    /// <summary>Waits until the piles of gold add up to what the wallet has gained, and the screen shows what is in the wallet.</summary>
    /// <returns>Points on the pile of the pass; 0 if there is none. They can't be read later, since the missions soon replace the piles.</returns>
    public async Task<int> CheckPay(int goldBefore)
    {
        int passPoints = 0;
        await Until(async () =>
        {
            // The screen of a new level may cover the results. It can be closed as soon as its buttons appear.
            if (await Front() == "LevelUpScreen" && (await Texts("LevelUpScreen/Claim")).Count > 0) await game.Tap("LevelUpScreen/Back");
            var names = await Texts("/What");
            var amounts = await Texts("RewardPile/Value");
            int gold = await Gold();
            var piles = names.Zip(amounts, (name, amount) => (Name: name, Amount: Number(amount))).ToList();
            int piledGold = piles.Where(pile => pile.Name != "PASS").Sum(pile => pile.Amount);
            passPoints = piles.Where(pile => pile.Name == "PASS").Sum(pile => pile.Amount);
            if (piledGold <= 0) return false;
            // Both the pile and the bar of the pass only appear once the player may use the pass.
            bool hasPassPile = passPoints > 0;
            bool hasPassBar = (await Texts("Pass/Points")).Count > 0;
            if (hasPassPile != hasPassBar || piledGold != gold - goldBefore) return false;
            return await Texts($"{kResults}/Wallet/Gold/Value") is [var shownGold] && Number(shownGold) == gold;
        });
        return passPoints;
    }

    /// <summary>Waits until the screen shows the player's new trophies and experience.</summary>
    /// <param name="passPoints">Points that the pass must have gained, if the screen shows the pass.</param>
    public async Task CheckProgress(Progress before, int passPoints)
    {
        await Until(async () =>
        {
            var now = await ProgressNow();
            int trophies = await Texts("/TrophyCount") is [var count] ? int.Parse(count, CultureInfo.InvariantCulture) : 0;
            // The game only fetches the new points if it shows the bar of the pass.
            bool isPassRight = await Texts("Pass/Points") is [] || passPoints == now.Pass - before.Pass;
            bool areTrophiesRight = trophies == now.Trophies - before.Trophies;
            if (!areTrophiesRight || now.Xp <= before.Xp) return false;
            return await ShownXp() == now.Xp && isPassRight;
        });
    }

    /// <summary>Returns to the home screen and closes everything that opens there.</summary>
    public async Task GoHome()
    {
        int calm = 0;
        await Until(async () =>
        {
            bool isHome = await PutAway();
            calm = isHome ? calm + 1 : 0;
            return calm >= kCalmLooks;
        });
    }

    /// <summary>Closes the screen in front. Returns true if that is the home screen, which stays open.</summary>
    async Task<bool> PutAway()
    {
        string front = await Front();
        if (front == kHome) return true;
        if (front == "") return false;
        if (front == kResults)
        {
            await TapIfThere($"{kResults}/Home");
            return false;
        }
        bool isTapped = front == kOpening && await TapIfThere("TapArea");
        if (!isTapped) await game.Do("key Escape");
        return false;
    }

    /// <summary>Presses the element as soon as possible. Closes screens that cover a button of the home screen.</summary>
    public Task Press(string element) => Until(async () =>
    {
        if (await TapIfThere(element)) return true;
        if (element.StartsWith($"{kHome}/", StringComparison.Ordinal)) await PutAway();
        return false;
    }, $"a press on {element}");

    /// <summary>Unlocks a crate, advances the date by 25 hours and opens it. Checks that the player gets what the crate's popup has promised.</summary>
    public async Task OpenCrate(int slot)
    {
        int before = await Gold();
        await game.Tap($"crate_{slot}");
        await game.Wait("CrateSlotInfoPopup");
        await game.Do("run 0.5");
        int gold = Number((await Texts("/Coins"))[0]);
        int cards = Number((await Texts("/Cards"))[0]);
        await game.Tap("Start");
        await Until(async () => !(await Crates()).Exists(IsStillWaiting));
        await game.Do($"clock +{25 * 3600}");
        await Until(async () =>
        {
            bool isAtHome = await Front() == kHome;
            await TapIfThere(isAtHome ? $"crate_{slot}" : "TapArea");
            return (await Texts($"{kOpening}/Next")).Count > 0;
        });
        var names = await Texts("Face/Name");
        var amounts = await Texts("Tag/Amount");
        var won = names.Zip(amounts, (name, amount) => (Name: name, Amount: Number(amount))).ToList();
        Assert.Equal(gold, won.Single(card => card.Name == "GOLD").Amount);
        Assert.Equal(gold, await Gold() - before);
        Assert.Equal(cards, won.Where(card => card.Name is not ("GOLD" or "GEMS")).Sum(card => card.Amount));
        Assert.False(await TapIfThere("Settings"), "what lies behind the cards can be pressed");
        await Until(async () => await TapIfThere($"{kOpening}/Next"));
        await GoHome();
        Assert.DoesNotContain(await Crates(), crate => (int)crate["slot"]! == slot);

        bool IsStillWaiting(JsonNode crate) => (int)crate["slot"]! == slot && (string)crate["state"]! == "waiting";
    }

    /// <summary>Opens the purchase of an upgrade of the first hero, from the home screen.</summary>
    /// <param name="step">Id of the upgrade, such as "IGS-1-MIN-1".</param>
    /// <returns>The price of the upgrade.</returns>
    public async Task<int> LookAtUpgrade(string step)
    {
        const string firstHeroPosition = "250 540";
        string button = step.Contains("MAJ") ? $"{step}/Sign/Major/MajorButton" : $"{step}/Sign/Minor/MinorButton";
        (string Button, string Screen)[] way =
            [("Touch", "StarScreen"), (firstHeroPosition, "StarInfoScreen"), ("Upgrades", "HeroProgressionScreen"), (button, kPurchase)];
        foreach (var (tap, screen) in way)
        {
            await Press(tap); // waits while a banner covers the button
            await game.Wait(screen);
            await game.Do("run 2");
        }
        return Number((await Texts("/Buy"))[0]);
    }

    /// <summary>Buys an upgrade of the first hero, checks that it costs the shown price, and goes home. Returns false if no gold was spent.</summary>
    public async Task<bool> Upgrade(string step)
    {
        int before = await Gold();
        int price = await LookAtUpgrade(step);
        await game.Tap("Buy");
        await game.Do("run 2");
        await Until(async () => await Front() is not "LoadingAnimUIPopUp");
        bool isPaid = await Gold() != before;
        if (isPaid) Assert.Equal(before - price, await Gold());
        await Until(async () =>
        {
            if (await Front() == kHome) return true;
            bool isTapped = await TapIfThere("Thanks");
            if (!isTapped) await game.Do("key Escape");
            return false;
        });
        return isPaid;
    }

    /// <summary>The visible texts whose path ends with <paramref name="pathEnd"/>. A text on a button has the path of the button.</summary>
    public async Task<List<string>> Texts(string pathEnd)
    {
        var texts = (await game.Do("texts"))["texts"]!.AsArray();
        return [.. texts.Where(HasPath).Select(text => (string)text!["text"]!)];

        bool HasPath(JsonNode? text) => ((string)text!["path"]!).Replace("/Text of the button", "").EndsWith(pathEnd, StringComparison.Ordinal);
    }

    /// <summary>The edges of the visible nodes whose path ends with <paramref name="pathEnd"/>.</summary>
    public async Task<List<(float Left, float Bottom, float Right, float Top)>> Boxes(string pathEnd)
    {
        var nodes = (await game.Do("tree"))["nodes"]!.AsArray();
        return [.. nodes.Where(node => ((string)node!["path"]!).EndsWith(pathEnd, StringComparison.Ordinal)).Select(node => BoxOf(node!))];

        static (float Left, float Bottom, float Right, float Top) BoxOf(JsonNode node)
        {
            float[] box = [.. node["box"]!.AsArray().GetValues<float>()];
            return (box[0], box[1], box[0] + box[2], box[1] + box[3]);
        }
    }

    /// <summary>Taps the element. Returns false if the game refuses that, for example because the element isn't visible.</summary>
    public async Task<bool> TapIfThere(string element)
    {
        try
        {
            await game.Do($"tap {element}");
            return true;
        }
        catch (InvalidOperationException)
        {
            return false;
        }
    }

    /// <summary>Waits until the words are visible.</summary>
    public Task Reads(string words, string pathEnd = "") =>
        Until(async () => (await Texts(pathEnd)).Exists(text => text.Contains(words, StringComparison.Ordinal)), $"read \"{words}\"");

    /// <summary>Taps the one of several equal elements whose label has the given text.</summary>
    public async Task TapThat(string element, string label, string says)
    {
        await Reads(says, $"{element}/{label}");
        var boxes = await Boxes($"/{element}");
        var labels = await Texts($"{element}/{label}");
        var (left, bottom, right, top) = boxes[labels.IndexOf(says)];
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

    /// <summary>The player's experience as the screen shows it: the points at which the level on the star begins, plus those on the bar.</summary>
    async Task<int> ShownXp()
    {
        string table = await File.ReadAllTextAsync(Path.Combine(GameFolders.Content, "config/jsons/zor_level.json"));
        var levels = JsonNode.Parse(table)!["zor_level"]!;
        int level = Number((await Texts("Experience/Star/Level"))[0]);
        int levelBegin = (int)levels[level - 1]!["xf"]!;
        string points = (await Texts("Experience/Points"))[0];
        return levelBegin + Number(points.Split('/')[0]);
    }

    public async Task<string> Front() => (string?)(await game.State())["screens"]!.AsArray().FirstOrDefault() ?? "";

    static int Number(string text) => int.Parse(string.Concat(text.Where(char.IsDigit)), CultureInfo.InvariantCulture);

    public sealed record Progress(int Trophies, int Xp, int Pass);
}
