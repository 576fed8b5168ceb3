using Engine;

namespace Client.Tests;

/// <summary>Large messages on a ribbon, which share one place on the screen.</summary>
public sealed class BigWordsTests : IDisposable
{
    const string kManager = """<Node name="Screens"><UIManager rootCanvas="#Root"/><Node name="Root" rect="stretch"><Canvas/></Node></Node>""";

    readonly DirectoryInfo mContent = Directory.CreateTempSubdirectory("quorrels-words-");
    readonly TestGame mGame;

    public BigWordsTests()
    {
        var screens = mContent.CreateSubdirectory("screens").FullName;
        File.WriteAllText(Path.Combine(screens, "Manager.xml"), kManager);
        foreach (string name in new[] { "First", "Second" })
            File.WriteAllText(Path.Combine(screens, $"{name}.xml"), $"""
                <Node name="{name}" rect="stretch"><SpecialMsgPopUpScreen mRibbon="#Ribbon" txtMsg="#Text"/>
                  <Node name="Ribbon" rect="center 9 9"><Label name="Text" rect="stretch"/></Node></Node>
                """);
        mGame = TestGame.BeforeTest(mContent.FullName);
        Content.Get<Template>("Manager")!.Make();
        // The messages need the game manager. If a test created it, its endless loops would keep that test from ending.
        App.Post(() => GameManager.GetInstance());
        App.Advance(0.1f);
    }

    public void Dispose()
    {
        mGame.Dispose();
        mContent.Delete(recursive: true);
    }

    [Fact]
    public void Large_messages_wait_until_their_place_is_free_and_none_is_lost()
    {
        BannerPopUp.ReserveFor(UIManager.Instance, seconds: 1);
        Say("First");
        Say("Second");
        App.Advance(0.7f);
        Assert.Equal("", Read());
        App.Advance(0.6f);
        Assert.Equal("First", Read());

        // If the visible message is sent again, it goes to the end of the queue.
        Say("First");
        App.Advance(0.3f);
        Assert.Equal("Second", Read());
        // While others wait, a message is shown for 1.3 seconds.
        App.Advance(1.4f);
        Assert.Equal("First", Read());
        App.Advance(3);
        Assert.False(BannerPopUp.IsBannerTaken);
    }

    static void Say(string name)
    {
        UIManager.Instance.QueuePush(new PopUp.Id(name), new() { ["msg"] = name });
        App.Advance(0.1f);
    }

    static string Read() => string.Concat(new[] { "First", "Second" }
        .Where(name => UIManager.Instance.GetScreen(new PopUp.Id(name))?.Node.Find("Ribbon") is { Active: true }));
}
