using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;
using Client;
using Protocol;

namespace Tarsel;

/// <summary>Helpers that many screens and services share. Classes with an <c>extension(Util)</c> block add more methods.</summary>
public static partial class Util
{
    static int _RequestNumber;

    [GeneratedRegex(@"[\s\-()]")]
    private static partial Regex PhoneNumberPunctuation();

    /// <summary>Current time of this computer, in seconds since 1970.</summary>
    public static long CurrentUTCTimestamp => ToUnixTimestamp(Clock.Utc);

    public static bool IsInternetReachable => Device.Network != Network.None;
    public static string DeviceId => TarselDeviceInfo.DeviceId;
    public static string DeviceModel => TarselDeviceInfo.DeviceName;

    /// <summary>English name of the system's language.</summary>
    public static string DeviceLanguage => CultureInfo.GetCultureInfo(Device.Language).EnglishName;

    /// <summary>Returns a new number for a web request in the log. May be called from any thread.</summary>
    public static int GetRequestNumber() => Interlocked.Increment(ref _RequestNumber);

    /// <summary>Reads the synced copy of a configuration file. If it is missing or empty, reads the one that came with the game.</summary>
    public static string? ReadConfigFromFileOrResource(string resourceName)
    {
        var text = ReadTextFromFileOrResource(resourceName);
        return string.IsNullOrEmpty(text) ? ReadTextFromResource(resourceName) : text;
    }

    /// <summary>Reads the synced copy of a file, even if it is empty. If it is missing, reads the one that came with the game.</summary>
    public static string? ReadTextFromFileOrResource(string resourceName, string? rootFolderPath = null)
    {
        var path = PathInside(string.IsNullOrEmpty(rootFolderPath) ? Files.Data : rootFolderPath, resourceName);
        return File.Exists(path) ? File.ReadAllText(path) : ReadTextFromResource(resourceName);
    }

    public static string? ReadTextFromResource(string resourceName) => Content.Text(resourceName);

    /// <summary>Returns the full path of a file in a folder. Names can come from the server, so one that leads out of the folder throws an exception.</summary>
    public static string PathInside(string folder, string name)
    {
        var root = Path.GetFullPath(folder);
        // Players may type their data folder with a slash at the end.
        if (!Path.EndsInDirectorySeparator(root)) root += Path.DirectorySeparatorChar;
        var path = Path.GetFullPath(Path.Combine(root, name));
        if (path == root || !path.StartsWith(root, StringComparison.Ordinal))
            throw new ArgumentException($"\"{name}\" leads out of its folder", nameof(name));
        return path;
    }

    public static string SHA1Encode(string plainText) => ConfigHash.Sha1(plainText);

    public static long ToUnixTimestamp(DateTime dt) => new DateTimeOffset(dt).ToUnixTimeSeconds();

    public static DateTime FromUnixTimestamp(long timestamp) => DateTime.UnixEpoch.AddSeconds(timestamp);

    /// <summary>Offset of the local time from UTC, in hours.</summary>
    public static float GetTimeZone() =>
        (float)Math.Round(TimeZoneInfo.Local.GetUtcOffset(Clock.Utc).TotalHours, 1, MidpointRounding.AwayFromZero);

    public static void GetTimeComponents(long time, out int days, out int hours, out int minutes, out int seconds)
    {
        var span = TimeSpan.FromSeconds(Math.Max(0, time));
        days = span.Days;
        hours = span.Hours;
        minutes = span.Minutes;
        seconds = span.Seconds;
    }

    /// <summary>Time that is left until <paramref name="inputTime"/>, in minutes and seconds, with hours if there are any, but no days.</summary>
    public static string GetTimerString(long inputTime)
    {
        var left = TimeSpan.FromSeconds(Math.Max(0, inputTime - CurrentUTCTimestamp));
        return left.Hours == 0 ? $"{left.Minutes:00}:{left.Seconds:00}" : $"{left.Hours:00}:{left.Minutes:00}:{left.Seconds:00}";
    }

    /// <summary>The duration in its largest units that aren't zero, such as "1d 5m ".</summary>
    public static string GetTimeDurationString(TimeSpan timeSpan, int requiredSectionCount = 4)
    {
        (int Count, string Unit)[] parts = [(timeSpan.Days, "d"), (timeSpan.Hours, "h"), (timeSpan.Minutes, "m"), (timeSpan.Seconds, "s")];
        return string.Concat(parts.Where(part => part.Count > 0).Take(requiredSectionCount).Select(part => $"{part.Count}{part.Unit} "));
    }

    public static string GetShortTimeDurationString(TimeSpan timeSpan) => GetTimeDurationString(timeSpan, requiredSectionCount: 1);

    public static string GetLongTimeDurationString(TimeSpan timeSpan) => timeSpan switch
    {
        { Days: > 0 } => $"{timeSpan.Days} day ",
        { Hours: 1 } => "1 hr ",
        { Hours: > 0 } => $"{timeSpan.Hours} hrs ",
        { Minutes: > 0 } => $"{timeSpan.Minutes} min ",
        { Seconds: > 0 } => $"{timeSpan.Seconds} sec ",
        _ => "",
    };

    /// <summary>How long ago something was, in the player's language.</summary>
    public static string GetRelativeTimeString(long time, bool isShort = false)
    {
        var span = TimeSpan.FromSeconds(Math.Abs(CurrentUTCTimestamp - time));
        (string Long, string Short, int Count) text = span switch
        {
            { TotalSeconds: 1 } => ("ONE_SEC_AGO", "1s AGO", 1),
            { TotalMinutes: < 1 } => ("SECS_AGO_NUM_FORMAT", "{0}s AGO", span.Seconds),
            { TotalMinutes: < 2 } => ("ONE_MIN_AGO", "1m AGO", 1),
            { TotalMinutes: < 45 } => ("MINS_AGO_NUM_FORMAT", "{0}m AGO", span.Minutes),
            { TotalHours: < 2 } => ("ONE_HR_AGO", "1h AGO", 1),
            { TotalDays: < 1 } => ("HRS_AGO_NUM_FORMAT", "{0}h AGO", span.Hours),
            { TotalDays: < 2 } => ("ONE_DAY_AGO", "1D AGO", 1),
            { TotalDays: < 30 } => ("DAYS_AGO_NUM_FORMAT", "{0}D AGO", span.Days),
            { TotalDays: < 60 } => ("ONE_MTH_AGO", "1MN AGO", 1),
            { TotalDays: < 360 } => ("MTHS_AGO_NUM_FORMAT", "{0}MN AGO", span.Days / 30),
            { TotalDays: < 730 } => ("ONE_YR_AGO", "1YR AGO", 1),
            _ => ("YRS_AGO_NUM_FORMAT", "{0}YR AGO", span.Days / 365),
        };
        return GetFormattedLocalisedString(ScriptLocalization.Get(isShort ? text.Short : text.Long), text.Count);
    }

    /// <summary>Formats a number with at most three digits. The rest is cut off, not rounded: 1.23K, 12.3K, 123K, 1.23M.</summary>
    /// <param name="maxValueWithoutFormatting">Numbers below this one are written in full.</param>
    public static string FormatNumber(uint n, int maxValueWithoutFormatting = -1)
    {
        if (n < 1000 || n < maxValueWithoutFormatting)
            return n.ToString(CultureInfo.InvariantCulture);
        var (unit, suffix) = n switch
        {
            < 1_000_000 => (1_000m, "K"),
            < 1_000_000_000 => (1_000_000m, "M"),
            _ => (1_000_000_000m, "B"),
        };
        var value = n / unit;
        var stepsPerUnit = value switch
        {
            < 10 => 100m,
            < 100 => 10m,
            _ => 1m,
        };
        var cutValue = Math.Floor(value * stepsPerUnit) / stepsPerUnit;
        return cutValue.ToString("0.##", CultureInfo.InvariantCulture) + suffix;
    }

    /// <summary>Replaces "{0}", "{1}" and so on. Other braces stay as they are.</summary>
    public static string GetFormattedLocalisedString(string myString, params object?[] replace)
    {
        for (var i = 0; i < replace.Length; i++)
            myString = myString.Replace($"{{{i}}}", Convert.ToString(replace[i], CultureInfo.InvariantCulture));
        return myString;
    }

    public static string ToTitleCase(string word) => word.Length < 2 ? word.ToUpperInvariant() : char.ToUpperInvariant(word[0]) + word[1..];

    public static string ToTitleCaseMultipleWords(string word) =>
        CultureInfo.GetCultureInfo("en-US").TextInfo.ToTitleCase(word.ToLowerInvariant());

    public static string GetStrippedPhoneNumber(string number) => PhoneNumberPunctuation().Replace(number, "");

    /// <summary>Encodes a text for a link. That makes it hard to read, but is not encryption.</summary>
    public static string EncodeDeeplink(string key, string input) =>
        input.Length == 0 ? "" : Convert.ToBase64String(Encoding.UTF8.GetBytes(XOR(key, input))).TrimEnd('=');

    /// <summary>Decodes a text from a link; empty if it is invalid.</summary>
    public static string DecodeDeeplink(string key, string encodedString)
    {
        // Base64 needs a multiple of four characters, and links leave the padding out.
        var padded = encodedString.PadRight((encodedString.Length + 3) / 4 * 4, '=');
        var bytes = new byte[padded.Length];
        return Convert.TryFromBase64String(padded, bytes, out int length) ? XOR(key, Encoding.UTF8.GetString(bytes, 0, length)) : "";
    }

    /// <summary>Obfuscates a text, and restores it when applied again.</summary>
    public static string XOR(string key, string input) => string.Concat(input.Select((letter, i) => (char)(letter ^ key[i % key.Length])));

    public static string StripExtensions(string file)
    {
        int dot = file.LastIndexOf('.');
        return dot < 0 ? file : file[..dot];
    }

    /// <summary>Returns a random number from <paramref name="minimum"/> up to, but not including, <paramref name="maximum"/>.</summary>
    public static int GetRandomNumber(int minimum, int maximum) => App.Random.Next(minimum, maximum);

    public static float GetRandomNumber(float minimum, float maximum) => minimum + (maximum - minimum) * App.Random.NextSingle();

    /// <summary>Chooses a random item by weight. If all weights are 0, returns the last item.</summary>
    public static T? GetWeightedRandom<T>(IEnumerable<T> enumerable, Func<T, int> weightFunc)
    {
        // Reservoir sampling, which needs only one pass: each item replaces the one chosen so far with a chance of its weight divided by the total so far.
        // In the end, each item has been chosen with a chance of its weight divided by the total of all.
        T? chosen = default;
        var total = 0;
        foreach (var item in enumerable)
        {
            var weight = weightFunc(item);
            total += weight;
            var replacesChosen = App.Random.Next(total) >= total - weight;
            if (replacesChosen) chosen = item;
        }
        return chosen;
    }

    public static List<T> Shuffle<T>(IEnumerable<T> list)
    {
        var items = list.ToArray();
        App.Random.Shuffle(items);
        return [.. items];
    }

    /// <summary>Reads a hexadecimal colour, with or without "#"; white if the text is invalid.</summary>
    public static Color GetColor(string hex) => Color.Parse(hex) ?? Color.White;
}
