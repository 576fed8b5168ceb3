namespace Client;

/// <summary>A stat of a hero or a weapon, and what the next level adds to it.</summary>
public sealed class HeroStatLine : Component
{
    [Field] Image mIcon = null!;
    [Field] Label mName = null!;
    [Field] Label mValue = null!;
    [Field] Node mGain = null!;
    [Field] Label mGainTxt = null!;

    public void Show(string icon, string term, string value, int gain)
    {
        mIcon.Sprite = Content.Get<Sprite>(icon);
        mName.Text = ScriptLocalization.Get(term);
        mValue.Text = value;
        mGain.Active = gain != 0;
        mGainTxt.Text = gain > 0 ? $"+{gain}%" : $"{gain}%";
        if (gain != 0) HeroLook.Pulse(mGain, from: 1, to: 1.05f, time: 1);
    }
}
