/*
 * Carries two switches, both off by default, through one field list in Walk that serves the
 * reading constructor and the inherited ToSFS.
 */
namespace Protocol.Rooms;

/// <summary>Optional rules of a match.</summary>
public sealed class FeaturesEnabled : Payload
{
    public bool IsLivesEnabled;
    public bool IsHeroSwapEnabled;

    public FeaturesEnabled()
    {
    }

    public FeaturesEnabled(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields)
    {
        fields.Bool("le", ref IsLivesEnabled);
        fields.Bool("hse", ref IsHeroSwapEnabled);
    }
}
