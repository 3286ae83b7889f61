namespace Quillfen.Tallyvale;

/// <summary>The apple house, the music house, the sand castle and the tea house. The name is that of the object, and a key of saved files.</summary>
public enum HouseName { House1, House2, House3, House5 }

/// <summary>Every thing in a house: the name of the house, and that of the thing's object.</summary>
public enum HouseElementName
{
    None,

    House5_Hammock, House5_Fetish, House5_Ladder, House5_Cushion, House5_Cushion2, House5_Stove, House5_Garland, House5_Fountain, House5_Gramophone,
    House5_LogTable, House5_Plant, House5_Table, House5_Tapestry, House5_Carpet, House5_Tea, House5_Bonsai, House5_Lamp,

    House1_Periscope, House1_Table, House1_TreeTop, House1_Idle, House1_CuddlyToy, House1_Trunk,
    House1_Cushion1, House1_Cushion2, House1_Cushion3, House1_Cushion4, House1_Garland,

    House2_Banjo, House2_Garland, House2_Drums, House2_Bed, House2_Ladder, House2_Flowers, House2_Idle, House2_Happy, House2_Flute,

    House3_Canvas1, House3_Canvas2, House3_Chest, House3_Crown, House3_Throne,
    House3_PiggyBank1, House3_PiggyBank2, House3_PiggyBank3, House3_PiggyBank4, House3_PiggyBank5, House3_PiggyBank6,
    House3_Diamond, House3_WatchTower, House3_Happy, House3_Idle,
}
