/*
 * Checks that Web.Download returns false instead of throwing when it can't create the target
 * folder.
 */
namespace Engine.Tests;

public sealed class WebTests : IDisposable
{
    readonly TestGame mGame = new();

    public void Dispose() => mGame.Dispose();

    [Fact]
    public async Task A_download_into_a_folder_that_cannot_be_made_reports_failure()
    {
        var inTheWay = Path.Combine(mGame.Data, "pictures");
        // A file with the name of the wanted folder keeps that folder from being created.
        File.WriteAllText(inTheWay, "");
        Assert.False(await Web.Download("http://localhost", Path.Combine(inTheWay, "picture.png")));
    }
}
