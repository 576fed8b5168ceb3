namespace Play;

public sealed class StartTests
{
    [Fact]
    public async Task The_game_starts_with_its_own_server_and_can_be_looked_at()
    {
        await using var game = await PlayedGame.StartAsync(speed: 4);
        await game.Wait("Scene_MainMenu");
        var error = await Assert.ThrowsAsync<InvalidOperationException>(() => game.Tap("Nowhere"));
        Assert.Contains("there is no visible Nowhere", error.Message);
        var shot = Path.GetTempFileName();
        await game.Do($"shot {shot}");
        Assert.True(new FileInfo(shot).Length > 10_000);
        File.Delete(shot);
        Assert.DoesNotContain("Exception", game.Log);
    }
}
