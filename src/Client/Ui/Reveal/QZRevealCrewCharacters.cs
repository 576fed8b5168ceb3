namespace Client;

/// <summary>The figures of a role reveal, in the order in which players are assigned to them.</summary>
public sealed class QZRevealCrewCharacters : Component
{
    [Field] List<QZ_ImposterReveal> mCrewCharacters = [];

    public List<QZ_ImposterReveal> GetCharacters() => mCrewCharacters;

    protected override void OnCreated() => mCrewCharacters.ForEach(character => character.ResetUI());
}
