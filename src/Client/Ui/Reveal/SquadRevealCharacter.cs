namespace Client;

/// <summary>The places of a squad, in the order in which they are taken.</summary>
public sealed class SquadRevealCharacter : Component
{
    [Field] List<SquadCharcaterRevealView> mCrewCharacters = [];

    public List<SquadCharcaterRevealView> GetCharacters() => mCrewCharacters;

    protected override void OnCreated() => mCrewCharacters.ForEach(character => character.ResetUI());
}
