/*
 * Checks how stored values get to the disk and back, and what happens if a file is damaged,
 * locked, unwritable or old. Each test runs on its own TestGame, with LocalStorage initialized by
 * the constructor. Calling InitializeProvider again plays the part of a restart: what can be read
 * afterwards must have come from a file. The tests of single formats make their stores themselves,
 * and call Initialize before using them.
 */
using Tarsel;
using Tarsel.LocalStore.Providers;
using VelMora.Utilities;

namespace Client.Tests;

public sealed class LocalStoreTests : IDisposable
{
    /// <summary>
    /// Field initializers run before the constructor body, so the game is there when the
    /// constructor initializes the storage.
    /// </summary>
    readonly TestGame mGame = TestGame.BeforeTest();

    public LocalStoreTests() => LocalStorage.InitializeProvider();

    public void Dispose() => mGame.Dispose();

    /// <summary>
    /// The store's own file has no extension, which tells it from its ".new" and ".damaged"
    /// neighbours. Single throws unless there is exactly one such file, so a value must have been
    /// saved before. The folder is searched again on each access, so tests that delete the file
    /// keep the path in a variable.
    /// </summary>
    static string StoreFile => Directory.GetFiles(Path.Combine(Engine.Files.Data, "Data")).Single(file => !Path.HasExtension(file));

    /// <summary>
    /// These are factories because a test needs two separate stores of the same format, one to
    /// write and one to read.
    /// </summary>
    public static TheoryData<Func<ILocalStorage>> Formats =>
    [
        () => new JSONLocalStorage(),
        () => new SecuredJSONLocalStorage(),
        () => new XMLLocalStorage(),
        () => new DefaultLocalStorage(),
    ];

    [Theory]
    [MemberData(nameof(Formats))]
    public void Stored_values_survive_a_restart_and_can_be_read_as_other_types(Func<ILocalStorage> make)
    {
        var store = make();
        store.Initialize();
        store.SetFloat("volume", 0.35f);
        // Too large for an int, so a format that narrows the number would be caught.
        store.SetLong("day", 5_000_000_000);
        store.SetString("name", "Zoë \"<b>\n");
        store.SetStringArray("heroes", ["Rocco", "Zuzu"]);
        store.SetBool("muted", true);
        store.SetInt("gone", 1);
        store.DeleteKey("gone");
        store = make();
        store.Initialize();
        Assert.False(store.HasKey("gone"));
        Assert.Equal(0.35f, store.GetFloat("volume"));
        Assert.Equal(5_000_000_000, store.GetLong("day"));
        Assert.Equal("Zoë \"<b>\n", store.GetString("name"));
        Assert.Equal(["Rocco", "Zuzu"], store.GetStringArray("heroes")!);
        Assert.True(store.GetBool("muted"));
        // A stored true reads as the number 1, while a text that is no number gives the caller's
        // default.
        Assert.Equal(1, store.GetFloat("muted"));
        Assert.Equal(7, store.GetInt("name", defaultValue: 7));
    }

    [Fact]
    public void Preferences_keep_long_and_double_values_whole_whatever_their_keys_look_like()
    {
        var store = new DefaultLocalStorage();
        store.Initialize();
        // As a double, long.MaxValue would be rounded up to 9223372036854775808, and the share
        // would lose digits as a float. The key contains a comma and a colon to show that such
        // characters don't break it apart.
        store.SetLong("a,b:c", long.MaxValue);
        store.SetDouble("share", 0.1234567890123);
        store.SetInt("plain", 3);
        store.Save();
        Assert.Contains("9223372036854775807", File.ReadAllText(Path.Combine(Engine.Files.Data, "prefs.json")));
        store = new DefaultLocalStorage();
        store.Initialize();
        Assert.Equal(long.MaxValue, store.GetLong("a,b:c"));
        Assert.Equal(0.1234567890123, store.GetDouble("share"));
        // The serialized data leaves out long and double values.
        Assert.Equal(["plain"], store.GetSerializedData().Keys);
        store.DeleteAll();
        Assert.False(store.HasKey("plain"));
    }

    [Fact]
    public void A_scrambled_text_reads_only_with_its_key()
    {
        // XOR is its own inverse, so the same call scrambles and restores. One different letter in
        // the key is enough to spoil the result.
        string scrambled = SecuredJSONLocalStorage.XOR("key", "{\"gold\":5}");
        Assert.DoesNotContain("gold", scrambled);
        Assert.Equal("{\"gold\":5}", SecuredJSONLocalStorage.XOR("key", scrambled));
        Assert.NotEqual("{\"gold\":5}", SecuredJSONLocalStorage.XOR("kex", scrambled));
    }

    [Fact]
    public void The_remembered_profile_never_holds_the_session_token()
    {
        new ProfileManager().SaveProfileToLocalStorage(new Protocol.Rooms.Profile { OstraEngineId = "player", OstraEngineToken = "secret" });
        var stored = File.ReadAllText(StoreFile);
        // Proves that the profile was written at all; otherwise the next check would also pass on
        // a file without any profile.
        Assert.Contains("player", stored);
        Assert.DoesNotContain("secret", stored);
    }

    [Fact]
    public void A_damaged_file_is_kept_aside_and_a_half_written_one_ignored()
    {
        LocalStorage.Instance.SetInt("kept", 1);
        var file = StoreFile;
        // Looks like a write that broke off before the new file could replace the old one. The old
        // file is still whole, so 1 is read and not 2.
        File.WriteAllText(file + ".new", "{\"kept\": 2, \"ha");
        LocalStorage.InitializeProvider();
        Assert.Equal(1, LocalStorage.Instance.GetInt("kept"));

        // Now the main file itself is cut off. The store starts empty, and the unreadable text
        // must still be found in ".damaged" after the next save.
        File.WriteAllText(file, "{\"kept\": 3, \"ha");
        LocalStorage.InitializeProvider();
        Assert.False(LocalStorage.Instance.HasKey("kept"));
        LocalStorage.Instance.SetInt("new", 1);
        Assert.Equal("{\"kept\": 3, \"ha", File.ReadAllText(file + ".damaged"));
    }

    [Fact]
    public void A_damaged_file_that_cannot_be_kept_aside_is_not_overwritten()
    {
        LocalStorage.Instance.SetInt("kept", 1);
        var file = StoreFile;
        File.WriteAllText(file, "{\"kept\": 3, \"ha");
        // A folder in the way, which can't be replaced by a file.
        Directory.CreateDirectory(file + ".damaged");
        LocalStorage.InitializeProvider();
        // Writing now would destroy the only copy of the damaged text, so the value stays in
        // memory for the time being.
        LocalStorage.Instance.SetInt("new", 1);
        Assert.Equal("{\"kept\": 3, \"ha", File.ReadAllText(file));

        Directory.Delete(file + ".damaged");
        // With the folder gone, this call catches up on both steps: the damaged text moves aside,
        // then the waiting value is written.
        LocalStorage.Instance.SaveIfUnsaved();
        Assert.Equal("{\"kept\": 3, \"ha", File.ReadAllText(file + ".damaged"));
        Assert.Equal("{\"new\":1}", File.ReadAllText(file));
    }

    [Fact]
    public void A_damaged_file_that_another_program_removes_does_not_prevent_saving()
    {
        LocalStorage.Instance.SetInt("kept", 1);
        var file = StoreFile;
        File.WriteAllText(file, "{\"kept\": 3, \"ha");
        Directory.CreateDirectory(file + ".damaged");
        LocalStorage.InitializeProvider();
        // Nothing is left to keep aside, so saving must work again although the folder still
        // blocks ".damaged".
        File.Delete(file);
        LocalStorage.Instance.SetInt("new", 1);
        LocalStorage.Instance.SetInt("newer", 2);
        Assert.Equal("{\"new\":1,\"newer\":2}", File.ReadAllText(file));
    }

    [Fact]
    public async Task A_file_that_another_program_locks_for_a_moment_is_still_read()
    {
        LocalStorage.Instance.SetInt("kept", 1);
        var otherProgram = new FileStream(StoreFile, FileMode.Open, FileAccess.ReadWrite, FileShare.None);
        // The lock is released on another thread, because InitializeProvider keeps this one busy.
        // It has to try for at least as long as the lock lasts, or the value would be missing
        // below.
        var released = Task.Delay(300).ContinueWith(_ => otherProgram.Dispose(), TaskScheduler.Default);
        LocalStorage.InitializeProvider();
        await released;
        Assert.Equal(1, LocalStorage.Instance.GetInt("kept"));

        // The same if the permissions of the file forbid reading it for a moment. Root could still read it.
        if (OperatingSystem.IsWindows()) return;
        var file = StoreFile;
        File.SetUnixFileMode(file, UnixFileMode.None);
        // This time the start runs in the background, since this thread has to restore the
        // permissions meanwhile.
        var start = Task.Run(LocalStorage.InitializeProvider);
        await Task.Delay(300);
        File.SetUnixFileMode(file, UnixFileMode.UserRead | UnixFileMode.UserWrite);
        await start;
        Assert.Equal(1, LocalStorage.Instance.GetInt("kept"));
    }

    [Fact]
    public void A_full_disk_keeps_the_old_file_and_the_new_values_until_there_is_room()
    {
        if (!OperatingSystem.IsLinux()) return;
        var store = LocalStorage.Instance;
        store.SetInt("gold", 1);
        var file = StoreFile;
        // The store writes to this file first, and deletes it if that fails.
        File.CreateSymbolicLink(file + ".new", "/dev/full");
        // Each write to /dev/full fails for lack of space. The file keeps 1 while memory already
        // holds 2.
        store.SetInt("gold", 2);
        Assert.Equal(2, store.GetInt("gold"));
        Assert.Equal("{\"gold\":1}", File.ReadAllText(file));

        // The failed attempt has deleted the link, so this one creates a regular file and
        // succeeds.
        store.SaveIfUnsaved();
        LocalStorage.InitializeProvider();
        Assert.Equal(2, LocalStorage.Instance.GetInt("gold"));
    }

    [Fact]
    public void Error_messages_blame_a_full_disk_until_there_is_room()
    {
        if (!OperatingSystem.IsLinux()) return;
        string data = Engine.Files.Data;
        string aside = Engine.Files.Data + "-aside";
        Directory.Move(data, aside);
        // There is never any free space in /proc.
        Directory.CreateSymbolicLink(data, "/proc");
        // The messages are only collected here and checked once the real folder is back, so that a
        // failed check can't leave the link in place.
        string[] full = Failures();
        Directory.Delete(data);
        Directory.Move(aside, data);
        Assert.All(full, message => Assert.StartsWith("Your device storage is full!", message));
        Assert.All(Failures(), message => Assert.DoesNotContain("storage", message));

        static string[] Failures() =>
            [ErrorMessages.GENERIC_ERROR_MESSAGE, PurchaseManager.Instance.GetErrorMessageForPurchaseFailReason(VLPurchaseFailureReason.Unknown)];
    }

    [Fact]
    public void A_value_that_cannot_be_written_does_not_prevent_saving_the_others()
    {
        // JSON has no number for NaN. Such a value is left out of the file, so it is null after
        // the restart.
        LocalStorage.Instance.SetFloat("aim", float.NaN);
        // Half of an emoji, which is no valid text.
        LocalStorage.Instance.SetString("half", "\ud83d");
        LocalStorage.Instance.SetInt("kept", 1);
        LocalStorage.InitializeProvider();
        Assert.Equal(1, LocalStorage.Instance.GetInt("kept"));
        Assert.Null(LocalStorage.Instance.GetString("aim"));
    }

    [Fact]
    public void Data_of_an_earlier_version_is_imported_but_never_replaces_newer_data()
    {
        LocalStorage.Instance.SetInt("age", 1);
        var file = StoreFile;
        var oldFolder = Path.Combine(Engine.Files.Data, "Pumble Devil");
        Directory.CreateDirectory(oldFolder);
        // The old file has the same name, one folder further down. It is only used when the
        // current file is missing: first 1 wins over 9, then 9 is imported.
        File.WriteAllText(Path.Combine(oldFolder, Path.GetFileName(file)), "{\"age\": 9}");
        LocalStorage.InitializeProvider();
        Assert.Equal(1, LocalStorage.Instance.GetInt("age"));

        File.Delete(file);
        LocalStorage.InitializeProvider();
        Assert.Equal(9, LocalStorage.Instance.GetInt("age"));
    }
}
