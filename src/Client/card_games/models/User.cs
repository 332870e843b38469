using common.models;

namespace cardGames.models;

public abstract class User : CommonUser;
