namespace Quillfen.Tallyvale;

/// <summary>
/// Every effect, music and ambience by name, so that the compiler finds a typo.
/// A place with a number (<see cref="Forest2"/>) is a noise heard there now and then; a list holds takes of one sound.
/// </summary>
public static class Sounds
{
    // Stages, counters and bubbles
    public const string EnterInStage = "Sound/EnterInStage";
    public const string DecorBounceBack = "Sound/DecorBounceBack";
    public const string MoveDecor1 = "Sound/MoveDecor#01";
    public const string MoveDecor2 = "SoundParallax/MoveDecor#02";
    public const string MoveDecor3 = "Sound/MoveDecor#03";
    public const string CoinToCounter = "Sound/CoinToCounter";
    public const string MoveToCounter1 = "Sound/MoveToCounter1";
    public const string MoveToCounter3 = "Sound/MoveToCounter3";
    public const string MoveToCounterEnter = "Sound/MoveToCounterEnter";
    public const string MoveToBubbleEnter = "Sound/MoveToBubbleEnter";
    public const string BubbleAcceptDeal = "Sound/BubbleAcceptDeal";
    public const string BubbleDeclineDeal = "Sound/BubbleDeclineDeal";

    // Menus, gate and curtain
    public const string MenuAppear = "Sound/INTRO_Menu_Appear";
    public const string ProfileAppear = "Sound/INTRO_Profil_Appear";
    public const string ClickOpen = "Sound/INTRO_Clic_open";
    public const string ClickNegative = "Sound/INTRO_Clic_negative";
    public const string CurtainAppear = "Sound/LOAD_appear";
    public const string CurtainDisappear = "Sound/LOAD_disappear";

    // Basket and writing
    public const string BasketOpen = "Sound/BasketOpen";
    public const string BasketClose = "Sound/BasketClose";
    public const string ChestOpen = "Sound/ChestOpen";
    public const string ChestClose = "Sound/ChestClose";
    public const string HandCollect = "Sound/HandCollect";
    public const string HandRelease = "Sound/HandRelease";
    public const string HandReleaseInChest = "Sound/HandReleaseInChest";
    public const string HandReleaseInTransfo = "Sound/HandReleaseInTransfo";
    public const string SubToZero = "Sound/SubToZero";
    public const string TransfoOpen = "Sound/TransfoOpen";
    public const string TransfoClose = "Sound/TransfoClose";
    public const string TransfoDoTen = "Sound/TransfoDoTen";
    public const string TransfoDoOnes = "Sound/TransfoDoOnes";
    public const string RecoUnknown = "Sound/RecoUnknown";
    public const string PenLoop = "Sound/INGAME_Loop_finger";
    public const string Cut = "FX/cut";
    public const string CashRegister = "FX/caisseEnregistreuse";
    public static readonly string[] TransfoEjectItem = Takes("Sound/TransfoEjectItem#0", 8);

    // Gifts and tools
    public const string GiftOpening = "Sound/GiftOpening";
    public const string Packer = "Sound/Packer";
    public const string PackerReceive = "Sound/PackerReceive";
    public const string PackerCreateTen = "Sound/PackerCreateTen";
    public const string AccountantAppear = "Sound/AccountantAppear";
    public const string AccountantEffect = "Sound/AccountantEffect";

    // Forest
    public const string ForestMusic = "Musique/Mirth - POMME 13";
    public const string ForestAmbience = "Sound/atmo_forest";
    public const string Forest0 = "FX/RND00_forest";
    public const string Forest2 = "FX/RND02_forest";
    public const string Forest4 = "FX/RND04_forest2";
    public const string AppleBirth = "Sound/AppleBirth";
    public const string AppleBounce = "Sound/AppleBounce";
    public const string ApplePlantTree = "Sound/ApplePlantTree";
    public static readonly string[] AppleDetach = Takes("Sound/AppleDetach#0", 5);

    // Desert and bees
    public const string DesertMusic = "Musique/Mirth - PIERRE 04";
    public const string DesertAmbience = "Sound/atmo_desert";
    public const string Desert1 = "FX/RND01_desert";
    public const string StoneCrack = "Sound/StoneCrack";
    public const string StoneExplose = "Sound/StoneExplose";
    public const string StoneBounce = "Sound/StoneBounce";
    public const string BeesFizz = "Sound/BeesFizz";

    // Lake
    public const string LakeMusic = "Musique/Mirth - PECHE 12";
    public const string LakeAmbience = "Sound/atmo_water";
    public const string Water0 = "FX/RND00_water";
    public const string Water1 = "FX/RND01_water";
    public const string FishSleep = "Sound/FishSleep";
    public const string FishCaMord = "Sound/FishCaMord";

    // Mine
    public const string MineMusic = "Musique/Mirth - MINE DOR 10";
    public const string MineAmbience = "Sound/atmo_mine";
    public const string Mine0 = "FX/RND00_mine";
    public const string Mine1 = "FX/RND01_mine";
    public const string Mine2 = "FX/RND02_mine";
    public const string Mine5 = "FX/RND05_mine";
    public const string Mine6 = "FX/RND06_mine";
    public const string Mine7 = "FX/RND07_mine";
    public const string MineDig = "Sound/MineDig";
    public const string MineDigEnd = "Sound/MineDigEnd";
    public const string MineGoDown = "Sound/MineGoDown";
    public const string MinerCheers = "Sound/Characters/NUBO 03_REAC 02";
    public const string RockExplose = "Sound/RockExplose";

    // Map
    public const string MapAmbience = "Sound/atmo_map";
    public const string Map0 = "FX/RND00_map";
    public const string Map1 = "FX/RND01_map";
    public const string BonusAppear = "Sound/INGAME_Bonus_Writing_appear 2";
    public const string SuperWinBeginning = "Sound/SuperWinBegining#01";
    public const string SuperWinEnding = "Sound/SuperWinEnding#04";
    public const string SuperWinEarthquake = "Sound/SuperwinEarthquake";

    // Cave
    public const string CaveMusic = "Musique/Mirth - MYSTIQUE 11";
    public const string Treasure1 = "FX/RND01_tresor";
    public const string Treasure3 = "FX/RND03_tresor";
    public const string CaveBuyDiam = "Sound/CaveBuyDiam";
    public const string CaveConstellation = "Sound/CaveConstellation";
    public const string CaveMoveTrain = "Sound/CaveMoveTrain";
    public const string DiamantGoToConstellation = "Sound/DiamantGoToConstellation";
    public const string GuideCheers = "Sound/Characters/NUBO 07_REAC 01";
    public const string GuideHolds = "Sound/Characters/NUBO 07_REAC 04";
    public static readonly string[] GuideIdle = ["Sound/Characters/NUBO 07_REAC 02", "Sound/Characters/NUBO 07_REAC 03", "Sound/Characters/NUBO 07_REAC 06"];

    // Market and houses
    public const string MarketMusic = "Musique/Mirth - MARCHE 07";
    public const string PartyMusic = "Musique/Mirth - PARTY";
    public const string Door = "FX/door";
    public const string Yeah4 = "FX/NUBO_REACTION_YEAH_04";
    public const string Yeah6 = "FX/NUBO_REACTION_YEAH_06";
    public const string NubosCheer = "Sound/Characters/NUBO 05_REAC 03";
    public const string NuboComes = "Sound/Characters/NUBO 03_REAC 04";
    public static readonly string[] Knock = Takes("FX/toc", 3);

    /// <summary>One of the takes, by chance.</summary>
    public static string OneOf(string[] takes) => takes[Chance.Whole(0, takes.Length)];

    static string[] Takes(string stem, int count) => [.. Enumerable.Range(1, count).Select(take => $"{stem}{take}")];
}
