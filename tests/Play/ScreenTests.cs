namespace Play;

/// <summary>Every screen opens with its sample; a new one needs no test for that.</summary>
public sealed class ScreenTests
{
    [Fact]
    public async Task Every_screen_opens_with_its_sample()
    {
        await using var game = await PlayedGame.StartAsync(speed: 20);
        await game.Wait("Home_Screen", 120);
        var faults = new List<string>();
        foreach (var file in Directory.GetFiles(Path.Combine(GameFolders.Content, "screens"), "*.xml", SearchOption.AllDirectories).Order())
        {
            string screen = Path.GetFileNameWithoutExtension(file);
            try
            {
                await game.Do($"open {screen}");
                await game.Do("run 1");
            }
            catch (InvalidOperationException fault)
            {
                faults.Add($"{screen}: {fault.Message}");
            }
            catch (IOException) when (faults.Count > 0)
            {
                // the game has ended, and the last fault says why
                break;
            }
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }
}
