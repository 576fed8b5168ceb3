using System.Text.Json;

namespace Engine;

/// <summary>How the volume of a tone rises and falls: attack, hold, decay, sustain and release, all in seconds except the sustain level.</summary>
sealed class SoundEnvelope(JsonElement json)
{
    readonly double hold = json.Number("hold", absent: 0), decay = json.Number("decay", absent: 0.1);
    readonly double sustain = json.Number("sustain", absent: 0), release = json.Number("release", absent: 0.03);
    readonly double? length = json.TryGetProperty("length", out var given) ? given.GetDouble() : null;

    public double Attack { get; } = json.Number("attack", absent: 0.002);

    /// <summary>Seconds until a note is released. If <paramref name="played"/> is null, the recipe decides.</summary>
    public double NoteLength(double? played) => played ?? length ?? (Attack + hold + decay);

    /// <summary>Seconds until the tone is over. Without a sustain level it fades by itself, however long the note is.</summary>
    public double End(double length) => sustain == 0 ? Attack + hold + decay : length + release;

    /// <summary>
    /// Volume of a note, some seconds after its beginning. A note with a sustain level is released after <paramref name="length"/> seconds, and then fades from
    /// the volume <paramref name="atLength"/>.
    /// </summary>
    public double At(double time, double length, double atLength)
    {
        bool isHeld = sustain == 0 || time < length;
        if (isHeld) return Held(time);
        double released = Math.Min(1, (time - length) / release);
        return atLength * Fall(released);
    }

    /// <summary>The volume at a time while the note is held.</summary>
    public double Held(double time)
    {
        if (time < Attack)
        {
            double share = time / Attack;
            return share * share * (3 - 2 * share); // rises from 0 to 1, slowly at both ends
        }
        double sinceDecayBegan = time - (Attack + hold);
        if (sinceDecayBegan <= 0) return 1;
        if (sinceDecayBegan < decay) return sustain + (1 - sustain) * Fall(sinceDecayBegan / decay);
        return sustain;
    }

    /// <summary>A curve that falls from 1 at 0 to 0 at 1.</summary>
    public static double Fall(double x)
    {
        if (x >= 1) return 0;
        double y = (1 - x) * (1 - x);
        return y * y;
    }
}
