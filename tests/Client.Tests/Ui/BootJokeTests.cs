/*
 * Checks that the loading texts shown at the start run through the whole set without a repetition
 * and then begin again with the first one.
 */
using Tarsel;

namespace Client.Tests;

public sealed class BootJokeTests : IDisposable
{
    readonly TestGame mGame = TestGame.BeforeTest();

    public BootJokeTests() => LocalStorage.InitializeProvider();

    public void Dispose() => mGame.Dispose();

    [Fact]
    public void No_loading_text_is_repeated_before_all_have_been_shown()
    {
        int all = LoadingTexts.About(LoadingTexts.kAnything).Concat(LoadingTexts.About(LoadingTexts.kHeroes)).Count();
        // ToList draws the texts once; a lazy sequence would draw new ones whenever it is read.
        var texts = Enumerable.Range(0, all).Select(_ => LoadingTexts.NextAtStart()).ToList();
        Assert.Equal(all, texts.Distinct().Count());
        Assert.Equal(texts[0], LoadingTexts.NextAtStart());
    }
}
