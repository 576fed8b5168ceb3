namespace Client;

/// <summary>What words stand on that come and fade: it is seen as much as they are.</summary>
public sealed class SpeechPlate : Component
{
    [Field] Graphic mPlate = null!;
    [Field] Label mWords = null!;

    protected override void OnFrame() => mPlate.Alpha = mWords.Text.Length > 0 ? mWords.Alpha : 0;
}
