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
        var elements = Content.GetAll<Template>("screens").Select(screen => $"screens/{screen.Name}")
            .Concat(Content.GetAll<Template>("cells").Select(cell => $"cells/{cell.Name}"))
            .SelectMany(file => XDocument.Parse(Content.Text(file)!).Descendants()).ToLookup(element => element.Name.LocalName);
        var screens = elements.SelectMany(kind => kind).Attributes("tutorialScreenKey").Select(key => key.Value).Concat(sScreensOfCode).ToHashSet();
        var controls = elements[nameof(TutorialItem)].Select(mark => ((string?)mark.Attribute("screen"), (string?)mark.Attribute("id"))).ToHashSet();
        var links = new QZDeeplinkHandler();
        if (Content.Get<TutorialSettings>(TutorialManager.kSettings) is not { } set)
        {
            yield return $"{TutorialManager.kSettings}: no guided tours can be read";
            yield break;
        }
        foreach (var tour in set.tutorials)
            foreach (var fault in tour.FindFaults().Concat(tour.steps.SelectMany(FindFaults))) yield return $"{TutorialManager.kSettings}: {tour.id} {fault}";

        IEnumerable<string> FindFaults(TutorialStep step)
        {
            if (!screens.Contains(step.screen)) yield return $"shows something on {step.screen}, which no screen is called";
            foreach (var id in step.itemsToHighlight.Select(shown => shown.id).Concat(step.disableItemIds))
                if (!controls.Contains((step.screen, id))) yield return $"points at {id}, which is no control of {step.screen}";
            if (step.showText && Texts.Find(step.textToDisplay) is null) yield return $"says {step.textToDisplay}, which is no text";
            if (!step.canSkip && !Array.Exists(step.itemsToHighlight, shown => shown.canClick)) yield return $"has a step {step.stepId} that nobody can end";
            foreach (var link in step.itemsToHighlight.Select(shown => shown.clickDeeplink).Append(step.clickItemDeeplink).Where(link => link.Length > 0))
                if (!links.Knows(VLDeeplinkData.FromJSONString(link).View)) yield return $"follows {link}, which leads nowhere";
        }
    }
}
