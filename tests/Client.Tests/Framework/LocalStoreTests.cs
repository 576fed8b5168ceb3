using Tarsel;

namespace Client.Tests;

public sealed class LocalStoreTests : IDisposable
{
    readonly TestGame mGame = TestGame.BeforeTest();

    public LocalStoreTests() => LocalStorage.InitializeProvider();

    public void Dispose() => mGame.Dispose();

    static string StoreFile => Directory.GetFiles(Path.Combine(Engine.Files.Data, "Data")).Single(file => !Path.HasExtension(file));

    [Fact]
    public void Values_are_there_after_the_next_start_whatever_type_asks_for_them()
    {
        var store = LocalStorage.Instance;
        store.SetFloat("volume", 0.35f);
        store.SetLong("day", 5_000_000_000);
        store.SetString("name", "Zoë \"<b>\n");
        store.SetStringArray("heroes", ["Rocco", "Zuzu"]);
        store.SetBool("muted", true);
        LocalStorage.InitializeProvider();
        store = LocalStorage.Instance;
        Assert.Equal(0.35f, store.GetFloat("volume"));
        Assert.Equal(5_000_000_000, store.GetLong("day"));
        Assert.Equal("Zoë \"<b>\n", store.GetString("name"));
        Assert.Equal(["Rocco", "Zuzu"], store.GetStringArray("heroes")!);
        Assert.True(store.GetBool("muted"));
        Assert.Equal(1, store.GetFloat("muted"));
        Assert.Equal(7, store.GetInt("name", 7));
    }

    [Fact]
    public void The_remembered_profile_never_holds_the_session_token()
    {
        new ProfileManager().SaveProfileToLocalStorage(new Protocol.Rooms.Profile { OstraEngineId = "player", OstraEngineToken = "secret" });
        var stored = File.ReadAllText(StoreFile);
        Assert.Contains("player", stored);
        Assert.DoesNotContain("secret", stored);
    }

    [Fact]
    public void A_damaged_file_is_kept_aside_and_a_half_written_one_ignored()
    {
        LocalStorage.Instance.SetInt("kept", 1);
        var file = StoreFile;
        File.WriteAllText(file + ".new", "{\"kept\": 2, \"ha");
        LocalStorage.InitializeProvider();
        Assert.Equal(1, LocalStorage.Instance.GetInt("kept"));

        File.WriteAllText(file, "{\"kept\": 3, \"ha");
        LocalStorage.InitializeProvider();
        Assert.False(LocalStorage.Instance.HasKey("kept"));
        LocalStorage.Instance.SetInt("new", 1);
        Assert.Equal("{\"kept\": 3, \"ha", File.ReadAllText(file + ".damaged"));
    }
}
