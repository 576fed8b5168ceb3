namespace Server.Rooms.Deduction.Bots.Reading;

/// <summary>What a word means in a message at a meeting.</summary>
public enum Sense
{
    /// <summary>An ordinary word, which says nothing about the match.</summary>
    Plain,

    /// <summary>The name of a player.</summary>
    Name,
    Place,

    /// <summary>A task, which also tells the room where it is done.</summary>
    WorkPlace,

    /// <summary>The room that is being discussed: "there".</summary>
    There,

    // persons
    I,
    We,
    You,
    He,
    Everyone,
    Anyone,
    Someone,
    Nobody,

    // connections between words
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

    /// <summary>What follows wasn't so: "I thought she was in the garden".</summary>
    Thought,
    No,
    Yes,
    Maybe,
    Certain,

    // questions
    Who,
    What,
    Where,
    Why,
    How,

    /// <summary>Asks for certainty: "are you sure?"</summary>
    Sure,

    // what is said of somebody

    /// <summary>Points somebody out, usually as the devil: "it has to be Ida".</summary>
    Points,
    DidIt,
    Kill,
    Vent,
    Devil,
    SelfReport,
    Odd,
    Near,

    /// <summary>Somebody wasn't where they could have been: "no sign of Ida".</summary>
    Absent,
    Fled,
    Clean,

    /// <summary>Others should stop accusing somebody: "leave Ida alone".</summary>
    Spare,
    Vouch,

    /// <summary>Somebody is suspected: "I have my eye on Ida".</summary>
    Distrusts,
    Lies,
    Scoffs,
    Disputes,

    /// <summary>Said by somebody who was accused: "how dare you".</summary>
    Protests,

    /// <summary>The speaker only wants to be heard or believed: "come on", "hear me out".</summary>
    Appeals,

    /// <summary>Begins a question that really gives an opinion: "isn't it odd how quiet Ida is?"</summary>
    Hints,
    Agrees,
    Disagrees,
    Says,

    /// <summary>Asks a quiet player to talk: "say something".</summary>
    Speak,
    Saw,
    Knows,
    Moves,
    At,
    Work,
    Alone,
    Dead,
    Found,

    /// <summary>Somebody has called the meeting: "who pressed the button?"</summary>
    Rings,
    Proof,

    // what should be done
    Vote,
    Out,
    Skip,
    Plan,

    // what doesn't help to find the devils

    /// <summary>The message isn't meant seriously, or it is about how the game works.</summary>
    Idle,

    /// <summary>Takes back what was just said: "never mind", "just kidding".</summary>
    TakesBack,

    /// <summary>The message is about another match.</summary>
    OtherRound,

    /// <summary>Greetings and whatever else players chat about, such as pizza.</summary>
    SmallTalk,
}
