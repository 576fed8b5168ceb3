using System.Text.Json;

namespace Engine;

/// <summary>A noise of the game: layers, added up.</summary>
sealed class EffectRecipe : SoundRecipe
{
    readonly SoundLayer[] layers;
    readonly int round;
    readonly double varyPitch, varyGain;

    public EffectRecipe(string name, JsonElement json) : base(name, json)
    {
        layers = [.. json.GetProperty("layers").EnumerateArray().Select(layer => new SoundLayer(layer))];
        round = SoundClip.At(json.Number("loop", 0));
        (varyPitch, varyGain) = (json.Number("vary", 0, 0), json.Number("vary", 1, 0));
    }

    public override float Length => (round > 0 ? round : End(0) + Tail) / (float)SoundClip.Rate;

    public override SoundClip Render(int take)
    {
        var chance = new SoundChance($"{Name}/{take}");
        var playing = new SoundLayer.Playing(Shift: varyPitch * chance.Draw(), Level: SoundJson.Factor(varyGain * chance.Draw()));
        int lead = round > 0 ? Lead(End(take)) : 0;
        var dry = new double[round > 0 ? lead + round : End(take) + Tail];
        for (int i = 0; i < layers.Length; i++)
        {
            if (layers[i].Steady) Add(layers[i].RenderSteady(Seed(take, i), playing, round, dry.Length), dry, 0, 0);
            else
                foreach (var (at, samples) in layers[i].Render(Seed(take, i), playing)) Add(samples, dry, at, round);
        }
        double[][] sides = [(double[])dry.Clone()];
        Echo?.Add(dry, sides);
        Room?.Add(dry, sides);
        return SoundClip.Finish(sides, Gain, round > 0 ? lead : null);
    }

    string Seed(int take, int layer) => $"{Name}/{take}/{layer}";

    int End(int take) => layers.Select((layer, i) => layer.Steady ? 0 : layer.End(Seed(take, i), default)).Max();

    /// <summary>What passes before the first full round: there nothing rings over from before the start.</summary>
    int Lead(int end)
    {
        int swelling = layers.Max(layer => layer.Steady ? (int)Math.Ceiling(layer.Attack * SoundClip.Rate) : 0);
        return Math.Max(Math.Max(Math.Max(0, end - round), swelling) + Tail, SoundClip.Rate / 4);
    }
}
