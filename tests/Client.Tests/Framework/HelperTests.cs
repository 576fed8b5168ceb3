/*
 * Checks the helpers for numbers, texts, links, XML files, paths and permissions. Except for the
 * last test, each passes plain values to Util and compares the results, with no TestGame. The
 * permission test instead hands a recording Keeper to VLPermissionUtility through a static
 * property, and must clear it afterwards.
 */
using Tarsel;
using VelMora.Utilities;

namespace Client.Tests;

public sealed class HelperTests
{
    /// <summary>
    /// Three digits remain at most: 1,999 is 1.999K and loses its last digit, while 999,999 loses
    /// all its decimals. The last case is the largest uint.
    /// </summary>
    [Theory]
    [InlineData(999, "999")]
    [InlineData(1_999, "1.99K")]
    [InlineData(12_000, "12K")]
    [InlineData(999_999, "999K")]
    [InlineData(4_294_967_295, "4.29B")]
    public void Large_numbers_are_cut_off_and_never_rounded_up(uint number, string shown) => Assert.Equal(shown, Util.FormatNumber(number));

    /// <summary>
    /// The emoji takes two chars, at index 2 and 3. A length of 3 would split it, so it is dropped
    /// whole; a length of 4 keeps it.
    /// </summary>
    [Theory]
    [InlineData("Zuzu", 9, "Zuzu")]
    [InlineData("Zu😀zu", 3, "Zu")]
    [InlineData("Zu😀zu", 4, "Zu😀")]
    [InlineData("Zuzu", 0, "")]
    public void A_text_is_never_cut_inside_a_letter(string text, int length, string cut) => Assert.Equal(cut, Util.Cut(text, length));

    [Theory]
    [InlineData("QU7KX2")]
    [InlineData("a")]
    [InlineData("Zoë & Zuzu 😀")]
    public void Encoded_links_and_files_decode_to_the_original_text(string text)
    {
        Assert.Equal(text, Util.DecodeDeeplink("key", Util.EncodeDeeplink("key", text)));
        // Without this, a method that returned its input unchanged would pass the next check,
        // where the second pass undoes the first.
        Assert.NotEqual(text, Util.ROT47Str(text));
        Assert.Equal(text, Util.ROT47Str(Util.ROT47Str(text)));
    }

    [Fact]
    public void An_object_reads_back_from_its_file()
    {
        string file = Path.GetTempFileName();
        Util.SerializeToXML(new List<string> { "Zoë & Zuzu", "<b>" }, file);
        var read = Util.DeSerializeFromFile<List<string>>(file);
        File.Delete(file);
        Assert.Equal(["Zoë & Zuzu", "<b>"], read);
        // A missing file gives null instead of an exception.
        Assert.Null(Util.DeSerializeFromFile<List<string>>(file));
    }

    /// <summary>
    /// "../data2/file" starts with the letters of the folder "data", so comparing prefixes without
    /// a separator would accept it. The last two names lead to the folder itself.
    /// </summary>
    [Theory]
    [InlineData("../prefs.json")]
    [InlineData("/etc/passwd")]
    [InlineData("../data2/file")]
    [InlineData("jsons/../..")]
    [InlineData("")]
    [InlineData(".")]
    public void A_file_name_that_leads_out_of_its_folder_is_refused(string name)
    {
        Assert.Throws<ArgumentException>(() => Util.PathInside("data", name));
        Assert.Throws<ArgumentException>(() => Util.PathInside("data/", name));
    }

    [Theory]
    [InlineData("data")]
    [InlineData("data/")]
    [InlineData("./data//")]
    [InlineData("data/.")]
    [InlineData("missing/../data")]
    public void A_file_is_found_in_its_folder_however_the_folder_is_written(string folder) =>
        Assert.Equal(Path.GetFullPath("data/jsons/heros"), Util.PathInside(folder, "jsons/heros"));

    [Fact]
    public void Only_missing_permissions_are_requested_and_Bluetooth_together_with_the_microphone()
    {
        // This list is both the initial state and the log of requests, so BLUETOOTH comes first
        // below without having been requested. A repeated request would show up as a duplicate.
        var keeper = new Keeper([VLPermissionUtility.Permissions.BLUETOOTH]);
        VLPermissionUtility.Keeper = keeper;
        VLPermissionUtility.CheckAndRequestRecordAudioPermission();
        // Now that nothing is missing, this requests nothing.
        VLPermissionUtility.CheckAndRequestRecordAudioPermission();
        VLPermissionUtility.Keeper = null;
        Assert.Equal(["BLUETOOTH", "RECORD_AUDIO", "BLUETOOTH_CONNECT", "BLUETOOTH_SCAN"], keeper.Granted.Select(name => name.Split('.')[^1]));
    }

    /// <summary>Grants every permission that the game requests.</summary>
    sealed record Keeper(List<string> Granted) : IPermissionKeeper
    {
        public int Check(string permission) => Granted.Contains(permission) ? VLPermissionUtility.PERMISSION_GRANTED : VLPermissionUtility.PERMISSION_DENIED;
        public void Request(string permission) => Granted.Add(permission);
        public void OpenSettings() { }
    }
}
