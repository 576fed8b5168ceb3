namespace Server.Rooms.Deduction.Bots.Reading;

/// <summary>What a word does in a sentence at the table.</summary>
public enum Sense
{
    /// <summary>It says nothing there.</summary>
    Plain,

    /// <summary>A player by his name.</summary>
    Name,
    Place,

    /// <summary>The work at which somebody was: that also tells the room.</summary>
    WorkPlace,

    /// <summary>The room of which they speak.</summary>
    There,

    // for whom a word stands
    I,
    We,
    You,
    He,
    Everyone,
    Anyone,
    Someone,
    Nobody,

    // how words hang together
    Is,
    And,
    Or,
    With,
    Together,
    By,
    But,
    Because,
    So,
    When,
    If,
    Would,
    Only,
    Not,
    Thought,
    No,
    Yes,
    Maybe,
    Certain,

    // what is asked
    Who,
    What,
    Where,
    Why,
    How,
    Sure,

    // what is said of somebody
    Points,
    DidIt,
    Kill,
    Vent,
    Devil,
    SelfReport,
    Odd,
    Near,

    /// <summary>He was not there, though he could have been.</summary>
    Absent,
    Fled,
    Clean,
    Spare,
    Vouch,

    /// <summary>Whoever does this suspects somebody: "I have my eye on Ida".</summary>
    Distrusts,
    Lies,
    Scoffs,
    Disputes,

    /// <summary>Whoever is accused says so: "how dare you".</summary>
    Protests,

    /// <summary>Wants to be heard or believed, and says no more than that: "come on", "trust me".</summary>
    Appeals,

    /// <summary>Whoever asks so tells what he thinks: "isn't it odd how quiet Ida is?"</summary>
    Hints,
    Agrees,
    Disagrees,
    Says,
    Speak,
    Saw,
    Knows,
    Moves,
    At,
    Work,
    Alone,
    Dead,
    Found,
    Rings,
    Proof,

    // what shall become of it
    Vote,
    Out,
    Skip,
    Plan,

    /// <summary>It is not meant, or about how the game works.</summary>
    Idle,

    /// <summary>What he has just said is no longer meant, or never was: "never mind", "just kidding".</summary>
    TakesBack,

    /// <summary>It is about another round.</summary>
    OtherRound,

    /// <summary>Greetings and what else people talk about.</summary>
    SmallTalk,
}
