namespace Client;

/// <summary>The places of a reveal, in the order in which they are taken.</summary>
public sealed class QZRevealCrewCharacters : Component
{
    [Field] List<QZ_ImposterReveal> mCrewCharacters = [];

    public List<QZ_ImposterReveal> GetCharacters() => mCrewCharacters;

    protected override void OnCreated() => mCrewCharacters.ForEach(character => character.ResetUI());
}
