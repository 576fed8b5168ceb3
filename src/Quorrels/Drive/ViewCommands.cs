using System.Text.Json.Nodes;
using Client;
using Engine;

namespace Quorrels;

/// <summary>Commands that open screens and scenes, wait for them, and report what they show.</summary>
sealed class ViewCommands(FrameTimes frames)
{
    /// <summary>Seconds after which <c>open</c> no longer waits for the screen.</summary>
    const float kOpeningTimeout = 5;

    /// <summary>Seconds after which <c>wait</c> gives up unless the command names another time, and seconds after which <c>home</c> gives up.</summary>
    const float kWaitTimeout = 30, kHomeTimeout = 60;

    /// <summary>Frames that <c>open</c> waits at least, even if the screen is in front at once.</summary>
    const int kMinOpeningFrames = 3;

    internal void AddTo(Dictionary<string, Func<DriveLine, IEnumerable<object?>>> commands)
    {
        commands["wait"] = WaitFor;
        commands["run"] = RunFor;
        commands["open"] = Open;
        commands["home"] = _ => GoHome();
        commands["scene"] = LoadScene;
        commands["reload"] = Reload;
        commands["texts"] = _ => Answer(TreeReport.Texts());
        commands["tree"] = line => Answer(TreeReport.Tree(line.Rest));
        commands["told"] = line => Answer(ScreenChanges.Of(line[0]));
        commands["state"] = _ => Answer(StateReport.Make(frames));
        commands["shot"] = Shoot;
        commands["quit"] = Quit;
    }

    static IEnumerable<object?> Answer(JsonObject answer)
    {
        yield return answer;
    }

    IEnumerable<object?> WaitFor(DriveLine line)
    {
        // wait NAME [SECONDS], where the name can have several words
        var last = line.Count - 1;
        var hasTime = last > 0 && line.HasNumberAt(last);
        var name = hasTime ? line.Before(last) : line.Rest;
        if (name == "") throw new DriveException("wait for what?");
        var seconds = hasTime ? line.Number(last) : kWaitTimeout;
        var timeout = new CommandTimeout(seconds);
        var begin = Clock.AppNow;
        while (!FrontScreen.Is(name))
        {
            timeout.CountFrame();
            if (timeout.IsOver) throw new DriveException($"{name} did not come; in front is {FrontScreen.Name}: {FrontScreen.Words}");
            yield return null;
        }
        yield return new JsonObject { ["after"] = Math.Round(Clock.AppNow - begin, 2) };
    }

    static IEnumerable<object?> RunFor(DriveLine line)
    {
        var end = Clock.AppNow + line.Number(0);
        while (Clock.AppNow < end) yield return null;
    }

    static IEnumerable<object?> Open(DriveLine line)
    {
        string? file = line.Count > 1 ? line[1] : null;
        SampleScreen.Open(line[0], file);
        for (var frame = 0; frame < kMinOpeningFrames; frame++) yield return null;
        var end = Clock.AppNow + kOpeningTimeout;
        while (!FrontScreen.Is(line[0]) && Clock.AppNow < end) yield return null;
    }

    /// <summary>
    /// Returns to the home screen, even from a match, but doesn't leave the match's room. Closes everything above the home screen, including popups that greet
    /// the player.
    /// </summary>
    static IEnumerable<object?> GoHome()
    {
        var screens = UIManager.Instance;
        if (Scenes.Active != QZ_UI_Screen_Strings.kMainMenuSceneName) QZUIManager.Instance.GoHome(new ScreenNavigationArgs(showLoadingAnim: true));
        else if (!screens.IsOpen(ScreenId.HomeScreenId)) screens.QueuePush(ScreenId.HomeScreenId);
        var timeout = new CommandTimeout(kHomeTimeout);
        while (!FrontScreen.Is(ScreenId.HomeScreenId.name))
        {
            timeout.CountFrame();
            if (timeout.IsOver) throw new DriveException($"home did not come; in front is {FrontScreen.Name}: {FrontScreen.Words}");
            bool isCovered = screens.IsOpen(ScreenId.HomeScreenId) && screens.GetTopScreen()!.id != ScreenId.HomeScreenId;
            if (isCovered) screens.CloseScreenById(screens.GetTopScreen()!.id.name);
            yield return null;
        }
    }

    static IEnumerable<object?> LoadScene(DriveLine line)
    {
        var job = Scenes.Load(line.Rest);
        while (!job.IsDone) yield return null;
        if (!job.Succeeded) throw new DriveException($"there is no scene {line.Rest}");
        yield return null;
    }

    static IEnumerable<object?> Reload(DriveLine line)
    {
        Content.Open(ContentFiles.Root);
        Look.Open(ContentFiles.Root, again: true);
        if (SampleScreen.Name != "") SampleScreen.OpenAgain();
        else
        {
            // The home screen isn't part of the scene, so it is reopened separately.
            bool wasHome = UIManager.Instance.IsAlive() && UIManager.Instance.GetScreen(ScreenId.HomeScreenId) is not null;
            if (wasHome) UIManager.Instance.CloseScreenById(ScreenId.HomeScreenId.name);
            var job = Scenes.Load(Scenes.Active);
            while (!job.IsDone) yield return null;
            if (wasHome) UIManager.Instance.QueuePush(ScreenId.HomeScreenId);
        }
        yield return null;
    }

    static IEnumerable<object?> Shoot(DriveLine line)
    {
        if (line.Rest == "") throw new DriveException("shot FILE.png");
        if (App.Options.Headless)
        {
            // Without a window, frames aren't drawn. Some elements only find their place when they are drawn, such as names above hats.
            Renderer.Draw();
            yield return null;
        }
        Renderer.SaveShot(line.Rest);
        yield return new JsonObject { ["file"] = Path.GetFullPath(line.Rest) };
    }

    static IEnumerable<object?> Quit(DriveLine line)
    {
        App.AskToQuit();
        yield break;
    }
}
