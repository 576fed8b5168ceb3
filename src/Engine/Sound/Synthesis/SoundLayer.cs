using System.Text.Json;

namespace Engine;

/// <summary>One tone of a sound, with all its repetitions.</summary>
sealed class SoundLayer
{
    /// <summary>Samples between two updates of pitch, tremolo and filters.</summary>
    const int Tick = 16;

    static readonly string[] fields =
    [
        "wave", "note", "pitch", "vibrato", "tremolo", "duty", "ratio", "index", "indexDecay", "ring", "bright", "drive", "filters",
        "attack", "hold", "decay", "sustain", "release", "length", "gain", "start", "repeat", "vary", "steady",
    ];

    readonly WaveRecipe wave;
    readonly double? note;
    readonly SoundCurve pitch;
    readonly double vibratoRate, vibratoDepth, vibratoDelay, tremoloRate, tremoloDepth;
    readonly double drive, gain, start;
    readonly SoundFilter[] filters;
    readonly SoundEnvelope envelope;
    readonly int times;

    /// <summary>Changes from one repetition to the next: the start in seconds, the pitch in semitones, and the volume in decibels.</summary>
    readonly double interval, repeatPitch, repeatGain;

    /// <summary>Largest random deviations of a repetition: the pitch in semitones, the volume in decibels, and the start in seconds.</summary>
    readonly double varyPitch, varyGain, varyTime;

    public SoundLayer(JsonElement json)
    {
        foreach (var field in json.EnumerateObject())
            if (!fields.Contains(field.Name)) throw new FormatException($"a layer of sound has no '{field.Name}'");
        wave = new(json);
        envelope = new(json);
        note = json.TryGetProperty("note", out var given) ? SoundJson.Note(given) : null;
        pitch = json.TryGetProperty("pitch", out var curve) ? new(curve) : new(0);
        vibratoRate = json.NumberAt("vibrato", index: 0);
        vibratoDepth = json.NumberAt("vibrato", index: 1);
        vibratoDelay = json.NumberAt("vibrato", index: 2);
        tremoloRate = json.NumberAt("tremolo", index: 0);
        tremoloDepth = json.NumberAt("tremolo", index: 1);
        drive = json.Number("drive", absent: 0);
        gain = SoundJson.Factor(json.Number("gain", absent: 0));
        start = json.Number("start", absent: 0);
        filters = json.TryGetProperty("filters", out var list) ? [.. list.EnumerateArray().Select(f => new SoundFilter(f))] : [];
        times = (int)json.NumberAt("repeat", index: 0, absent: 1);
        interval = json.NumberAt("repeat", index: 1);
        repeatPitch = json.NumberAt("repeat", index: 2);
        repeatGain = json.NumberAt("repeat", index: 3);
        varyPitch = json.NumberAt("vary", index: 0);
        varyGain = json.NumberAt("vary", index: 1);
        varyTime = json.NumberAt("vary", index: 2);
        Steady = json.TryGetProperty("steady", out var steady) && steady.GetBoolean();
    }

    /// <summary>True for a tone that sounds throughout a loop.</summary>
    public bool Steady { get; }

    public double Attack => envelope.Attack;

    /// <summary>The note that is played, its length in seconds, and how far this variant differs from the recipe in pitch and level.</summary>
    public readonly record struct Playing(double? Note = null, double? Length = null, double Shift = 0, double Level = 1);

    /// <summary>Samples until the last repetition is over.</summary>
    public int End(string seed, Playing playing)
    {
        int end = 0;
        for (int i = 0; i < times; i++) end = Math.Max(end, Start(i, seed).At + CountSamples(playing.Length));
        return end;
    }

    /// <summary>Adds all repetitions to a buffer. <see cref="End"/> returns how long it must be.</summary>
    public void Render(string seed, Playing playing, Span<float> into)
    {
        for (int i = 0; i < times; i++)
        {
            var (at, shift, level, chance) = Start(i, seed);
            var repetition = playing with { Shift = playing.Shift + shift, Level = playing.Level * level };
            Render(repetition, chance, into.Slice(at, CountSamples(playing.Length)), loopLength: null);
        }
    }

    /// <summary>Adds a steady tone to a buffer. It repeats after <paramref name="loopLength"/> samples without a seam.</summary>
    public void RenderSteady(string seed, Playing playing, int loopLength, Span<float> into)
    {
        var (_, shift, level, chance) = Start(repetition: 0, seed);
        Render(playing with { Shift = playing.Shift + shift, Level = playing.Level * level }, chance, into, loopLength);
    }

    int CountSamples(double? length) => (int)Math.Ceiling(envelope.End(envelope.NoteLength(length)) * SoundClip.Rate);

    /// <summary>First sample of a repetition, how far it differs in pitch and level, and its random numbers.</summary>
    (int At, double Shift, double Level, SoundChance Chance) Start(int repetition, string seed)
    {
        var chance = new SoundChance($"{seed}/{repetition}");
        // Each is from -1 to 1.
        double forPitch = chance.Draw(), forGain = chance.Draw(), forTime = chance.Draw();
        return (SoundClip.At(Math.Max(0, start + repetition * interval + forTime * varyTime)),
            repetition * repeatPitch + forPitch * varyPitch,
            SoundJson.Factor(repetition * repeatGain + forGain * varyGain),
            chance);
    }

    /// <param name="loopLength">Length of the loop in samples; null if the tone isn't steady.</param>
    void Render(Playing playing, SoundChance chance, Span<float> into, int? loopLength)
    {
        double length = envelope.NoteLength(playing.Length);
        double volumeAtRelease = envelope.Held(length);
        bool isSteady = loopLength != null;
        double vibrato = FitToLoop(vibratoRate, loopLength), tremolo = FitToLoop(tremoloRate, loopLength);
        // The pitch of the recipe, in cycles per sample. In a loop it still has to be fitted, so that the loop ends with a whole cycle.
        double PitchAt(double time) => CyclesPerSample(time, playing, vibrato, isSteady);

        var oscillator = new Oscillator(wave, chance);
        if (wave.Wave == Wave.Pluck) oscillator.Pluck(hertz: PitchAt(time: 0) * SoundClip.Rate);
        double pitchFactor = loopLength is { } samples && wave.Wave != Wave.Noise ? FactorForWholeCycles(samples, PitchAt) : 1;
        // Filters remember what has passed through them, so each repetition gets its own. They are structs, so copying the array copies them.
        var filters = (SoundFilter[])this.filters.Clone();
        bool isPitchFixed = pitch.IsConstant && vibratoDepth == 0;
        double fittedPitch = PitchAt(time: 0) * pitchFactor, tremoloLevel = 1;
        double level = gain * playing.Level;
        // Distortion flattens the wave. This gain brings its peaks back to 1.
        double driveGain = drive > 0 ? 1 / Math.Tanh(drive) : 1;
        for (int i = 0; i < into.Length; i++)
        {
            // A steady tone is the same in each round of the loop. Only its volume depends on the time since its start.
            int inRound = loopLength is { } samplesInRound ? i % samplesInRound : i;
            bool isNextRound = inRound == 0 && i > 0;
            if (isNextRound && wave.Wave == Wave.Noise) oscillator.BeginRound();
            double timeInRound = inRound / (double)SoundClip.Rate;
            if (inRound % Tick == 0)
            {
                if (!isPitchFixed) fittedPitch = PitchAt(timeInRound) * pitchFactor;
                for (int f = 0; f < filters.Length; f++) filters[f].Tune(timeInRound);
                // The tremolo swings between the full volume and one that is lower by its depth.
                if (tremoloDepth != 0) tremoloLevel = 1 - tremoloDepth * (0.5 - 0.5 * Math.Cos(2 * Math.PI * tremolo * timeInRound));
            }
            double x = oscillator.Next(timeInRound, fittedPitch);
            if (drive > 0) x = Math.Tanh(drive * x) * driveGain;
            for (int f = 0; f < filters.Length; f++) x = filters[f].Pass(x);
            double timeSinceStart = i / (double)SoundClip.Rate;
            double volume = isSteady ? SteadyVolume(timeSinceStart) : envelope.At(timeSinceStart, length, volumeAtRelease);
            into[i] += (float)(x * volume * tremoloLevel * level);
        }
    }

    /// <summary>The nearest rate of a vibrato or tremolo that fits into a loop a whole number of times; the same rate if there is no loop.</summary>
    /// <param name="loopLength">In samples; null if there is no loop.</param>
    static double FitToLoop(double rate, int? loopLength)
    {
        if (loopLength is not { } samples) return rate;
        double loopSeconds = samples / (double)SoundClip.Rate;
        return Math.Round(rate * loopSeconds) / loopSeconds;
    }

    /// <summary>Cycles of the wave per sample, at a time in seconds.</summary>
    /// <param name="vibrato">Rate of the vibrato in hertz.</param>
    double CyclesPerSample(double time, Playing playing, double vibrato, bool isSteady)
    {
        // Notes are MIDI numbers: 60 is C4, and 69 is the A with 440 Hz.
        double midiNote = (note ?? playing.Note ?? 60) + playing.Shift + pitch.At(time);
        if (vibratoDepth != 0)
        {
            bool fadesIn = vibratoDelay > 0 && !isSteady;
            double strength = fadesIn ? Math.Min(1, time / vibratoDelay) : 1;
            midiNote += vibratoDepth * strength * Math.Sin(2 * Math.PI * vibrato * time);
        }
        return 440 * Math.Pow(2, (midiNote - 69) / 12) / SoundClip.Rate;
    }

    /// <summary>Volume of a steady tone, which only has an attack and then keeps its volume.</summary>
    double SteadyVolume(double time) => time < Attack ? envelope.Held(time) : 1;

    /// <summary>Factor by which the pitch changes so that a looping sound ends with a whole cycle, and so repeats without a seam.</summary>
    /// <param name="loopLength">In samples.</param>
    /// <param name="pitchAt">Cycles per sample at a time in seconds.</param>
    static double FactorForWholeCycles(int loopLength, Func<double, double> pitchAt)
    {
        double cycles = 0;
        for (int i = 0; i < loopLength; i += Tick) cycles += pitchAt(i / (double)SoundClip.Rate) * Math.Min(Tick, loopLength - i);
        return Math.Max(1, Math.Round(cycles)) / cycles;
    }
}
