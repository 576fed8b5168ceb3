namespace Play;

/// <summary>Every screen opens with its sample; a new one needs no test for that.</summary>
public sealed class ScreenTests
{
    [Fact]
    public async Task Every_screen_opens_with_its_sample()
    {
        await using var game = await PlayedGame.StartAsync(speed: 20);
        await game.Wait("Home_Screen", 120);
        foreach (var screen in Directory.GetFiles(Path.Combine(GameFolders.Content, "screens"), "*.xml", SearchOption.AllDirectories).Order())
        {
            await game.Do($"open {Path.GetFileNameWithoutExtension(screen)}");
            await game.Do("run 1");
        }
    }
}
