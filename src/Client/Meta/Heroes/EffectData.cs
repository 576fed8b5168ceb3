namespace Client;

/// <summary>The effect with which a hero steps onto the stage.</summary>
public sealed class EffectData
{
    public string heroId = "";
    public Template? storeIntroEffect;
    /// <summary>"High", "Middle" or "Low": every cry is there in each.</summary>
    public string voice = "Middle";
}
