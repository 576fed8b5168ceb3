namespace Client;

/// <summary>One place for power-ups, with the seconds until the next one.</summary>
public sealed class TryHeroPowerupSpawnerScript : Component
{
    const float kFirst = 15.9f, kAgain = 7;

    TryHeroPowerupScript? tryHeroPowerupScript;
    Label cooldownTxt = null!;
    float fTime;

    public void SetPowerup(TryHeroPowerupScript powerUp)
    {
        tryHeroPowerupScript = powerUp;
        fTime = 0;
    }

    public TryHeroPowerupScript? GetPowerup() => tryHeroPowerupScript;
    public string GetPowerType() => tryHeroPowerupScript?.sType ?? "";

    public void EquippedPowerup(string sPowerType)
    {
        fTime = kAgain + 0.9f;
        Unschedule(RespawnPowerup);
        Schedule(RespawnPowerup, kAgain);
        TryHeroPowerupManagerScript.instance?.Equip(sPowerType);
    }

    public void RespawnPowerup()
    {
        Unschedule(RespawnPowerup);
        tryHeroPowerupScript?.InitPowerUp(TryHeroPowerupManagerScript.GetPowerType());
    }

    protected override void OnCreated()
    {
        var pad = new Node("Pad", Node).Add<Image>();
        (pad.Sprite, pad.SortLayer) = (Content.Get<Sprite>("common/pad"), "Marks");
        cooldownTxt = new Node("Seconds", Node) { Position = new(0, 0.2f) }.Add<Label>();
        (cooldownTxt.Style, cooldownTxt.Size, cooldownTxt.SortLayer, cooldownTxt.Align) = ("number", 7, "Above", Align.Center);
        fTime = kFirst;
    }

    protected override void OnFrame()
    {
        if (fTime > 1) fTime -= Clock.Delta;
        string text = fTime > 1 ? $"{(int)fTime}" : "";
        if (cooldownTxt.Text != text) cooldownTxt.Text = text;
    }

    protected override void OnDisabled() => Unschedule(RespawnPowerup);
}
