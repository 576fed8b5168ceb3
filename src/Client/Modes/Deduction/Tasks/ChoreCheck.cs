using System.Xml.Linq;
using Maps;
using QZ_MiniTasks;

namespace Client;

/// <summary>
/// Checks that all tasks and sabotages in the rules have what they need, such as a place on the map, a mini-game and texts. Also finds unused mini-games.
/// </summary>
sealed class ChoreCheck : IChecksContent
{
    /// <summary>The mini-games that have a panel, each with its map.</summary>
    readonly HashSet<(string? Map, string? Game)> mPanels = [.. XDocument.Parse(Content.Text("objects/MiniTaskHost")!).Descendants("mMiniTaskLinks")
        .Select(link => ((string?)link.Attribute("GameMap"), (string?)link.Attribute("TaskID")))];

    public IEnumerable<string> FindProblems()
    {
        var layouts = MatchRules.Of<ChoreRules>().Maps.Keys.ToDictionary(name => name, name => MapLayout.Parse(Content.Text($"maps/{name}")!));
        return [.. FindTaskProblems(layouts), .. FindSabotageProblems(layouts), .. FindUnusedGames(layouts)];
    }

    IEnumerable<string> FindTaskProblems(Dictionary<string, MapLayout> layouts)
    {
        foreach (var (map, tasks) in MatchRules.Of<ChoreRules>().Maps)
            foreach (var steps in tasks.Short.Concat(tasks.Long))
            {
                string count = steps.Count > 1 ? " (0/0)" : "";
                foreach (var (id, game) in steps)
                    foreach (string fault in FindFaults(layouts[map], id, game, count)) yield return $"content/rules/chores.json: {id} {fault}";
            }
    }

    IEnumerable<string> FindSabotageProblems(Dictionary<string, MapLayout> layouts)
    {
        foreach (var (id, mischief) in MatchRules.Of<MysteryRules>().Sabotage.Kinds)
        {
            string place = $"content/rules/mystery.json: {id}";
            string sign = SabotageMapScreen.SignOf(id);
            if (Content.Get<Sprite>(sign) is null) yield return $"{place} has no sign {sign}";
            if (Texts.Find(SabotageMapScreen.NameOf(id)) is null) yield return $"{place} has no name {SabotageMapScreen.NameOf(id)}";
            var layout = MapOfSabotage(layouts, id);
            if (layout is null)
            {
                yield return $"{place} is on the plan of no map";
                continue;
            }
            string timer = mischief.WinIn > 0 ? " [00]" : "";
            foreach (var (fix, game) in mischief.Fixes)
                foreach (string fault in FindFaults(layout, fix, game, timer: timer)) yield return $"{place}: {fix} {fault}";
        }
    }

    IEnumerable<string> FindUnusedGames(Dictionary<string, MapLayout> layouts)
    {
        foreach (var (map, game) in mPanels.Except(FindUsedGames(layouts)))
        {
            // The tasks of Squid Island are in rules of their own, and aren't checked here.
            bool isChecked = layouts.ContainsKey(map ?? "");
            if (isChecked) yield return $"content/objects/MiniTaskHost.xml: {game} is played nowhere on {map}";
        }
    }

    /// <summary>Returns the mini-games of all tasks and repairs, each with its map.</summary>
    static IEnumerable<(string? Map, string? Game)> FindUsedGames(Dictionary<string, MapLayout> layouts)
    {
        foreach (var (map, tasks) in MatchRules.Of<ChoreRules>().Maps)
            foreach (var steps in tasks.Short.Concat(tasks.Long))
                foreach (var game in steps.Values) yield return (layouts[map].Name, $"{game}");
        foreach (var (id, mischief) in MatchRules.Of<MysteryRules>().Sabotage.Kinds)
            if (MapOfSabotage(layouts, id) is { } layout)
                foreach (var game in mischief.Fixes.Values) yield return (layout.Name, $"{game}");
    }

    /// <summary>The map whose plan shows a sabotage; null if there is none.</summary>
    static MapLayout? MapOfSabotage(Dictionary<string, MapLayout> layouts, string id) =>
        layouts.Values.FirstOrDefault(map => map.Plan?.Sabotages.ContainsKey(id) == true);

    /// <summary>Finds out what a task lacks on the map: a place, a panel or texts that fit into the task list.</summary>
    /// <param name="count">Text for the finished steps, as it stands in the task list.</param>
    /// <param name="timer">Text for the seconds left to fix a sabotage, as it stands in the task list.</param>
    IEnumerable<string> FindFaults(MapLayout map, string id, QZMiniTasks game, string count = "", string timer = "")
    {
        if (!Array.Exists(map.Usables, thing => thing.TaskId == id)) yield return $"is done nowhere on {map.Name}";
        if (!mPanels.Contains((map.Name, $"{game}"))) yield return $"is done by {game}, which has no panel on {map.Name}";
        if (QZTaskLocalization.GetInstance().GetDetailsForTask(id) is not { } words) yield return "has no words in config/jsons/zor_taskLocalization.json";
        else if (Texts.Find(words.RoomName) is not { } room) yield return $"says {words.RoomName}, which is no text";
        else if (Texts.Find(words.TaskDesc) is not { } task) yield return $"says {words.TaskDesc}, which is no text";
        else if (!InGameTaskHolder.Holds(room, task + count, timer)) yield return $"is cut in the list of tasks: \"{room}{timer} {task}{count}\"";
    }
}
