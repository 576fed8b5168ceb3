/*
 * Checks how the asset managers answer for content that is present and for content that is
 * missing. Coroutine-like work is run to its end by TestGame.Wait, while InstantiateObject answers
 * through a callback once time advances.
 */
namespace Client.Tests;

public sealed class ContentDownloadTests
{
    [Fact]
    public void Content_that_comes_with_the_game_counts_as_downloaded()
    {
        using var game = new TestGame();
        AssetDLCManager.Initialize();
        var manager = new AssetBundleManager();
        TestGame.Wait(manager.InitManager());

        Assert.Equal(ABManagerState.IDLE, manager.GetState());
        Assert.NotNull(manager.GetCurrencySprite("gem"));
        Assert.NotSame(manager.GetCurrencySprite("gem"), manager.GetCurrencySprite("Gem")); // any name but "gem" stands for coins
        Assert.Null(manager.GetIconSprite("no such icon"));
        Assert.True(TestGame.Wait(manager.IsResourceDownloaded("mansion")));
        Assert.Equal(-1, TestGame.Wait(manager.GetResourceDownloadSize("no such map"))); // the size is unknown

        var reports = new List<string>();
        var download = AssetDLCManager.DownloadAssetListSequentially(
            ["mansion", "prison"],
            onAssetChange: null,
            onProgressComplete: (status, progress) => reports.Add($"{status} {progress:0.#}"),
            onComplete: status => reports.Add(status.ToString()));
        TestGame.Wait(download);
        // Progress is the share of finished items: 1 of 2 gives 0.5, 2 of 2 gives 1. DONE is the
        // last progress report, and onComplete follows it.
        Assert.Equal(["START 0", "IN_PROGRESS 0.5", "IN_PROGRESS 1", "DONE 1", "SUCCESS"], reports);
    }

    [Fact]
    public void Missing_content_is_reported_as_failed_once()
    {
        using var game = new TestGame();
        var answers = new List<string>();
        AssetDLCManager.InstantiateObject("", (status, made) => answers.Add($"{status} {made is null}"));
        AssetDLCManager.InstantiateObject("no such screen", (status, made) => answers.Add($"{status} {made is null}"));
        // Both answers must have arrived after this step. Comparing the whole list also catches a
        // callback that is called twice.
        Engine.App.Advance(0.1f);
        Assert.Equal(["FAILED True", "FAILED True"], answers);
    }
}
