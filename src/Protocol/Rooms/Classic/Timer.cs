/*
 * Holds one countdown in seconds, while its key-value form has whole milliseconds. WithSFS and
 * ToSFS convert between the two, Map indexes a received array by type, and UpdateTimerLeft moves
 * the time on by the step that its caller measures.
 */
namespace Protocol.Rooms.Classic;

/// <summary>A countdown of a classic room, player or team.</summary>
public sealed class Timer
{
    public const string TIME_START = "ts";
    public const string TIME_LEFT = "tl";
    public const string IS_PAUSED = "isp";
    public const string TIMER_TYPE = "tt";

    public TimerType TimerType { get; set; }
    public bool IsPaused { get; set; }
    public float TimeLeftInSec { get; set; }

    /// <summary>Full length of the countdown, in seconds.</summary>
    public float TimeLeftStartInSec { get; set; }

    public static Dictionary<TimerType, Timer> Map(KeyValues[]? received)
    {
        var map = new Dictionary<TimerType, Timer>();
        // If a type occurs twice, the later object wins.
        foreach (KeyValues o in received ?? []) map[(TimerType)o.GetByte(TIMER_TYPE)] = new Timer().WithSFS(o);
        return map;
    }

    public Timer WithSFS(KeyValues sfsObj)
    {
        if (sfsObj.Has(TIMER_TYPE)) TimerType = (TimerType)sfsObj.GetByte(TIMER_TYPE);
        if (sfsObj.Has(IS_PAUSED)) IsPaused = sfsObj.GetBool(IS_PAUSED);
        // The f keeps the fraction: 1500 becomes 1.5, where an integer division would give 1.
        if (sfsObj.Has(TIME_LEFT)) TimeLeftInSec = sfsObj.GetInt(TIME_LEFT) / 1000f;
        if (sfsObj.Has(TIME_START)) TimeLeftStartInSec = sfsObj.GetInt(TIME_START) / 1000f;
        return this;
    }

    public KeyValues ToSFS() => new KeyValues(capacity: 4)
        .PutByte(TIMER_TYPE, (byte)TimerType)
        .PutBool(IS_PAUSED, IsPaused)
        .PutInt(TIME_LEFT, Thousandths.From(TimeLeftInSec))
        .PutInt(TIME_START, Thousandths.From(TimeLeftStartInSec));

    public void UpdateTimerLeft(int deltaMS)
    {
        // A paused timer ignores the step, and the time stops at zero: 0.2 s left minus 500 ms
        // gives 0, not -0.3.
        if (!IsPaused) TimeLeftInSec = Math.Max(0, TimeLeftInSec - deltaMS / 1000f);
    }
}
