namespace Client;

/// <summary>The figures of a squad reveal, in the order in which players are assigned to them.</summary>
public sealed class SquadRevealCharacter : Component
{
    [Field] List<SquadCharcaterRevealView> mCrewCharacters = [];

    public List<SquadCharcaterRevealView> GetCharacters() => mCrewCharacters;

    protected override void OnCreated() => mCrewCharacters.ForEach(character => character.ResetUI());
}
