using System.Globalization;
using System.Numerics;

namespace Quorrels;

/// <summary>A command of drive mode, split into words.</summary>
sealed class DriveLine
{
    readonly string[] mWords;

    internal DriveLine(string text)
    {
        var end = text.IndexOf(' ');
        Command = end < 0 ? text : text[..end];
        Rest = end < 0 ? "" : text[(end + 1)..].Trim();
        mWords = Rest.Split(' ', StringSplitOptions.RemoveEmptyEntries);
    }

    internal string Command { get; }

    /// <summary>Everything after the command.</summary>
    internal string Rest { get; }

    internal int Count => mWords.Length;

    internal string this[int index] => index < mWords.Length ? mWords[index] : throw new DriveException($"{Command} needs more words");

    internal float Number(int index) =>
        IsNumber(this[index], out var number) ? number : throw new DriveException($"\"{mWords[index]}\" is no number");

    internal DateTime Day(int index) => TryReadDay(this[index], out var day) ? day : throw new DriveException($"\"{mWords[index]}\" is no day");

    /// <summary>Reads a date and time, which are in UTC unless the text names another time zone.</summary>
    internal static bool TryReadDay(string text, out DateTime day) =>
        DateTime.TryParse(text, CultureInfo.InvariantCulture, DateTimeStyles.AdjustToUniversal | DateTimeStyles.AssumeUniversal, out day);

    internal Vector2 Point(int index) => new(Number(index), Number(index + 1));

    internal bool HasNumberAt(int index) => index < mWords.Length && IsNumber(mWords[index], out _);

    /// <summary>All words before this index, for example a name that contains spaces.</summary>
    internal string Before(int index) => string.Join(' ', mWords[..index]);

    static bool IsNumber(string word, out float number) => float.TryParse(word, NumberStyles.Float, CultureInfo.InvariantCulture, out number);
}
