/*
 * Compares the tour settings with the game's content and yields one line of text per problem.
 * FindProblems first gathers the known screen names and controls from the XML of screens and
 * cells, then runs each tour's own FindFaults and the local FaultsOf for each of its steps. It is
 * an iterator, so the checks run only while the caller enumerates the result.
 */
using System.Xml.Linq;
using Client;
using Tarsel.Core;

namespace VelMora;

/// <summary>Checks the guided tours: every screen, control, text and link that a step names must exist.</summary>
sealed class TourCheck : IChecksContent
{
    /// <summary>Names of screens that are announced by code, and so aren't found in the content.</summary>
    static readonly string[] sScreensOfCode = ["lobby", "gamestart", "gameend", "gamestats", "friend_requests"];

    public IEnumerable<string> FindProblems()
    {
        if (Content.Get<TutorialSettings>(TutorialManager.kSettings) is not { } set)
        {
            yield return $"{TutorialManager.kSettings}: no guided tours can be read";
            yield break;
        }
        var elements = ReadElements();
        // A step's screen is known if some element carries its name as tutorialScreenKey, or if it
        // is listed in sScreensOfCode.
        var screens = elements.Attributes("tutorialScreenKey").Select(key => key.Value).Concat(sScreensOfCode).ToHashSet();
        var marks = elements.FindAll(element => element.Name.LocalName == nameof(TutorialItem));
        // Controls are matched by screen and id together, so the right id on another screen still
        // counts as a fault. A mark lacking either attribute holds null there.
        var controls = marks.Select(mark => ((string?)mark.Attribute("screen"), (string?)mark.Attribute("id"))).ToHashSet();
        var links = new QZDeeplinkHandler();
        foreach (var tour in set.tutorials)
        {
            var faults = tour.FindFaults().Concat(tour.steps.SelectMany(FaultsOf));
            foreach (var fault in faults) yield return $"{TutorialManager.kSettings}: {tour.id} {fault}";
        }

        IEnumerable<string> FaultsOf(TutorialStep step)
        {
            var highlights = step.itemsToHighlight;
            if (!screens.Contains(step.screen)) yield return $"shows something on {step.screen}, which no screen is called";
            // Controls that a step disables must exist just like those it highlights.
            var controlIds = highlights.Select(highlight => highlight.id).Concat(step.disableItemIds);
            foreach (var id in controlIds)
                if (!controls.Contains((step.screen, id))) yield return $"points at {id}, which is no control of {step.screen}";
            if (step.showText && Texts.Find(step.textToDisplay) is null) yield return $"says {step.textToDisplay}, which is no text";
            // A step ends by being skipped or by a tap on a clickable highlight. With canSkip
            // false and no highlight that has canClick, the player would be stuck.
            bool canEnd = step.canSkip || Array.Exists(highlights, highlight => highlight.canClick);
            if (!canEnd) yield return $"has a step {step.stepId} that nobody can end";
            var followed = highlights.Select(highlight => highlight.clickDeeplink).Append(step.clickItemDeeplink);
            // An empty link means that none is set, so it is passed over.
            foreach (var link in followed.Where(link => link.Length > 0))
                if (!links.Knows(VLDeeplinkData.FromJSONString(link).View)) yield return $"follows {link}, which leads nowhere";
        }
    }

    /// <summary>Returns the XML elements of all screens and cells.</summary>
    static List<XElement> ReadElements()
    {
        // Template names become content paths, such as "screens/" plus the name, under which the
        // XML text is read below.
        var screens = Content.GetAll<Template>("screens").Select(screen => $"screens/{screen.Name}");
        var cells = Content.GetAll<Template>("cells").Select(cell => $"cells/{cell.Name}");
        return [.. screens.Concat(cells).SelectMany(file => XDocument.Parse(Content.Text(file)!).Descendants())];
    }
}
